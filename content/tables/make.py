#!/usr/bin/env python3
"""Writes the tables that follow from a few rules: each file in makers/ has a subject."""
from makers import achievements, bikes, clothing, levels, perks, physics, reputation_track, teams, tech_trees, writing

for subject in (levels, bikes, physics, tech_trees, clothing, perks, reputation_track, teams, achievements):
    subject.make()
writing.add_names()

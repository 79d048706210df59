/*
 * Holds the SQL that builds the database and carries older files forward, in an array whose order
 * is the version history. A step counts on what the ones before it left: the one that adds
 * `keptAt` to the answers takes its time from the world row that the second step inserted. Only
 * the first step creates with IF NOT EXISTS and so passes on a file that has those tables already;
 * a later CREATE fails when its name is taken. A column added by ALTER TABLE comes last in its
 * table, and as NOT NULL it needs a default, which the older rows then show.
 */
#include "server/storage/schema.h"

namespace server {

namespace {

// Players' files have been through these steps, so none is ever changed: a change is a new step at the end.
constexpr const char* kSteps[] = {
    R"(
  CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, publicId TEXT UNIQUE, account TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS tokens (hash TEXT PRIMARY KEY, kind INTEGER NOT NULL, player INTEGER NOT NULL,
                                     createdAt INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS answers (token TEXT, sequence INTEGER, mac TEXT, status INTEGER, body TEXT,
                                      PRIMARY KEY (token, sequence, mac)) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS races (player INTEGER, uuid TEXT, startedAt INTEGER, finished INTEGER, race TEXT,
                                    PRIMARY KEY (player, uuid)) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS ghosts (id TEXT PRIMARY KEY, player INTEGER, level TEXT, mode TEXT, time INTEGER,
                                     rider TEXT, recording BLOB, UNIQUE (player, level, mode));
  CREATE INDEX IF NOT EXISTS ghostsByLevel ON ghosts (level, time);
  CREATE TABLE IF NOT EXISTS beatenGhosts (id TEXT PRIMARY KEY, player INTEGER, beatenAt INTEGER, rider TEXT,
                                           recording BLOB);
  CREATE VIEW IF NOT EXISTS servedGhosts AS SELECT id, player, rider, recording FROM ghosts
                                            UNION ALL SELECT id, player, rider, recording FROM beatenGhosts;
  CREATE TABLE IF NOT EXISTS registrations (device TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS brandAccounts (id TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
)",
    R"(
  CREATE TABLE world (id INTEGER PRIMARY KEY CHECK (id = 1), seed INTEGER NOT NULL, clockLead INTEGER NOT NULL);
  INSERT INTO world VALUES (1, random(), 0);
  CREATE INDEX tokensByPlayer ON tokens (player);
  ALTER TABLE answers ADD COLUMN type TEXT NOT NULL DEFAULT 'application/json';
)",
    R"(
  ALTER TABLE world ADD COLUMN machineTime INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE world ADD COLUMN steadyTime INTEGER NOT NULL DEFAULT 0;
)",
    R"(
  DROP VIEW servedGhosts;
  ALTER TABLE ghosts RENAME TO ghostsWithoutPhase;
  CREATE TABLE ghosts (id TEXT PRIMARY KEY, player INTEGER, level TEXT, mode TEXT, phase TEXT NOT NULL,
                       keptAt INTEGER NOT NULL, time INTEGER, rider TEXT, recording BLOB,
                       UNIQUE (player, level, mode, phase));
  INSERT INTO ghosts SELECT id, player, level, mode, '', 0, time, rider, recording FROM ghostsWithoutPhase;
  DROP TABLE ghostsWithoutPhase;
  CREATE INDEX ghostsByLevel ON ghosts (level, time);
  CREATE VIEW servedGhosts AS SELECT id, player, rider, recording FROM ghosts
                              UNION ALL SELECT id, player, rider, recording FROM beatenGhosts;
)",
    R"(
  CREATE TABLE receipts (id TEXT PRIMARY KEY, player INTEGER NOT NULL, purchase TEXT NOT NULL) WITHOUT ROWID;
)",
    R"(
  CREATE TABLE loginKey (id INTEGER PRIMARY KEY CHECK (id = 1), privateKey TEXT NOT NULL);
  CREATE TABLE logins (login TEXT PRIMARY KEY, email TEXT NOT NULL, name TEXT NOT NULL, password TEXT NOT NULL,
                       socialId TEXT UNIQUE, createdAt INTEGER NOT NULL) WITHOUT ROWID;
  CREATE UNIQUE INDEX loginsByEmail ON logins (email) WHERE password != '';
  CREATE TABLE loginSessions (refresh TEXT PRIMARY KEY, access TEXT NOT NULL, login TEXT NOT NULL,
                              accessUntil INTEGER NOT NULL, refreshUntil INTEGER NOT NULL) WITHOUT ROWID;
  CREATE INDEX loginSessionsByAccess ON loginSessions (access);
  CREATE TABLE mailedLinks (hash TEXT PRIMARY KEY, login TEXT NOT NULL, validUntil INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE usedCodes (login TEXT, campaign TEXT, code TEXT, PRIMARY KEY (login, campaign, code)) WITHOUT ROWID;
)",
    R"(
  CREATE TABLE wrongPasswords (login TEXT PRIMARY KEY, count INTEGER NOT NULL, lastAt INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE formerLogins (id TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE leftGuests (id INTEGER PRIMARY KEY, player INTEGER NOT NULL);
)",
    R"(
  CREATE TABLE eventScores (phase TEXT, player INTEGER, event TEXT NOT NULL, name TEXT NOT NULL, time INTEGER NOT NULL,
                            points INTEGER NOT NULL, keptAt INTEGER NOT NULL, PRIMARY KEY (phase, player)) WITHOUT ROWID;
)",
    R"(
  CREATE TABLE teams (id INTEGER PRIMARY KEY, name TEXT NOT NULL, description TEXT NOT NULL, region TEXT NOT NULL,
                      icon TEXT NOT NULL, foundedAt INTEGER NOT NULL);
  CREATE TABLE teamMembers (id INTEGER PRIMARY KEY, team INTEGER NOT NULL, player INTEGER NOT NULL UNIQUE,
                            role TEXT NOT NULL, joinedAt INTEGER NOT NULL, lastSeenAt INTEGER NOT NULL);
  CREATE INDEX teamMembersByTeam ON teamMembers (team);
  CREATE TABLE teamRuns (team INTEGER PRIMARY KEY, run TEXT NOT NULL);
  CREATE TABLE teamBadges (team INTEGER, season INTEGER, badge TEXT NOT NULL, position INTEGER NOT NULL,
                           earnedAt INTEGER NOT NULL, PRIMARY KEY (team, season)) WITHOUT ROWID;
  CREATE TABLE teamNews (player INTEGER PRIMARY KEY, news TEXT NOT NULL);
  CREATE TABLE teamRounds (id INTEGER PRIMARY KEY CHECK (id = 1), settledUntil INTEGER NOT NULL);
)",
    R"(
  CREATE TABLE chatMessages (id INTEGER PRIMARY KEY, channel TEXT NOT NULL, player INTEGER NOT NULL,
                             message BLOB NOT NULL);
  CREATE INDEX chatMessagesByChannel ON chatMessages (channel);
)",
    R"(
  ALTER TABLE usedCodes ADD COLUMN paid INTEGER NOT NULL DEFAULT 0;
)",
    R"(
  CREATE TABLE hostedEvents (id TEXT PRIMARY KEY, code TEXT NOT NULL UNIQUE, player INTEGER NOT NULL,
                             endsAt INTEGER NOT NULL, prizeLeft INTEGER NOT NULL, event TEXT NOT NULL) WITHOUT ROWID;
)",
    R"(
  ALTER TABLE answers ADD COLUMN keptAt INTEGER NOT NULL DEFAULT 0;
  UPDATE answers SET keptAt = (SELECT steadyTime + clockLead FROM world);
  CREATE INDEX answersByAge ON answers (keptAt);
  DROP INDEX tokensByPlayer;
  CREATE INDEX tokensByPlayer ON tokens (player, kind);
)",
    // Guests who were left behind when somebody signed in wait on their device from now on. A device got its
    // permanent token a moment before the guest's first login; where two could be meant, nobody guesses.
    R"(
  CREATE TABLE waitingGuests (device TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
  WITH devices AS (SELECT DISTINCT device.hash, leftGuests.id AS guest
                   FROM leftGuests JOIN tokens login ON login.player = leftGuests.id AND login.kind = 2
                                   JOIN tokens device ON device.player = leftGuests.player AND device.kind = 1
                                                         AND login.createdAt - device.createdAt BETWEEN 0 AND 10)
  INSERT INTO waitingGuests SELECT hash, guest FROM devices
    WHERE (SELECT count(*) FROM devices other WHERE other.hash = devices.hash OR other.guest = devices.guest) = 1;
  DROP TABLE leftGuests;
)",
    "ALTER TABLE logins ADD COLUMN proofsEndedAt INTEGER NOT NULL DEFAULT 0;",
    // The news of a team can hold the badges of several seasons.
    R"(
  UPDATE teamNews SET news = json_set(news, '$.badges', json_array(json_extract(news, '$.badge')))
    WHERE iif(json_valid(news), json_type(news, '$.badge') = 'object', 0);
)",
    // Four levels have other roads since their first rides were kept. A ride's road stands in the index,
    // since behind the recording it is slow to read.
    R"(
  DELETE FROM ghosts WHERE level IN ('TRACK_DESERT_LOW_1', 'TRACK_DESERT_MED_2', 'TRACK_FOREST_LOW_3',
                                     'TRACK_SWAMP_LOW_2');
  ALTER TABLE ghosts ADD COLUMN road INTEGER NOT NULL DEFAULT 0;
  DROP INDEX ghostsByLevel;
  CREATE INDEX ghostsByLevel ON ghosts (level, road, time);
  ALTER TABLE world ADD COLUMN wipeIsDue INTEGER NOT NULL DEFAULT 0;
)",
};

}  // namespace

// The span views a static array, so it stays valid as long as the program runs. Its size, now 17,
// is the version a file ends at: one at version 15 still takes entries 15 and 16, the badges in
// team news and the roads of ghosts. Order counts inside a step too. Where `ghosts` gets its
// phase, the view goes before the table is renamed, since SQLite can carry a rename over into
// views, and `ghostsByLevel` can be made anew only after the old table has taken its index of that
// name with it.
std::span<const char* const> SchemaSteps() { return kSteps; }

}  // namespace server

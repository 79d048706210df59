"""The icon of the installed game: the logo's first letter over a desert road. Writes cmake/package/*.svg."""
import re
from pathlib import Path
from xml.etree import ElementTree

TOP = Path(__file__).resolve().parents[3]
LOGO = ElementTree.parse(TOP / "content/ui/icons.xml").find(".//icon[@name='logo']")


def letter(path):
    """A layer of the logo with its first letter alone; the stripes below the name stay out."""
    first = path.get("d").split("Z")[0] + "Z"
    if float(re.findall(r"[\d.]+", first)[1]) > 60:
        return ""
    outline = f' stroke="{path.get("color")}" stroke-width="{path.get("stroke")}" stroke-linejoin="round"' if path.get("stroke") else ""
    return f'    <path fill="{path.get("color") or "url(#light)"}"{outline} d="{first}"/>\n'


(TOP / "cmake/package/com.kelvora.zelt.svg").write_text(f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">
  <defs>
    <linearGradient id="sky" x2="0" y2="1">
      <stop stop-color="#3f7fb0"/><stop offset=".45" stop-color="#ffdca0"/><stop offset=".7" stop-color="#ffb869"/>
    </linearGradient>
    <linearGradient id="road" x2="0" y2="1"><stop stop-color="#f0bd85"/><stop offset="1" stop-color="#9c5a32"/></linearGradient>
    <linearGradient id="light" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#ffdfb0"/></linearGradient>
    <clipPath id="edge"><rect x="8" y="8" width="240" height="240" rx="54"/></clipPath>
  </defs>
  <g clip-path="url(#edge)">
    <path fill="url(#sky)" d="M0 0H256V180H0Z"/>
    <path fill="#c8692f" d="M0 168Q60 140 128 160T256 150V256H0Z"/>
    <path fill="url(#road)" d="M112 160H144L236 256H20Z"/>
  </g>
  <g transform="translate(13 24) scale(2.95)">
{"".join(map(letter, LOGO))}  </g>
</svg>
""")

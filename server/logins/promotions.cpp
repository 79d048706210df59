/*
 * Lets a logged-in account redeem campaign codes and a player collect the reward once. Redeem
 * notes the code for the account and returns a signed token; CashIn later checks that token,
 * matches the account with the player and marks the code as paid. The usedCodes table links the
 * two steps and also supplies the count for Allowance. Campaigns come from a table in the server's
 * content and are found by key or by promotion.
 */
#include "server/logins/promotions.h"

#include <algorithm>

#include "game/data/rewards/promotion_codes.h"
#include "server/access/identity_key.h"
#include "server/access/identity_token.h"
#include "server/calendar/calendar.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

struct CampaignEntry {
  FIELDS(CampaignEntry, key, promotion, running, mostCodes, codes)
  std::string key;        // that an event names
  std::string promotion;  // that its codes belong to
  bool running = true;
  int mostCodes = 1;  // for one account in a week, as long as an event lasts
  std::vector<std::string> codes;
};

class Campaigns : public Subject {
 public:
  explicit Campaigns(const std::filesystem::path& content)
      : entries_(ReadServerTable<std::vector<CampaignEntry>>(content, "campaigns")) {}

  // The caller picks the field to search by, key or promotion. A campaign that isn't running
  // counts as not found. The pointer leads into the loaded table, so it isn't the caller's to
  // free.
  static const CampaignEntry* Find(const Request& request, std::string CampaignEntry::*name,
                                   std::string_view value) {
    const std::vector<CampaignEntry>& entries = request.subjects->Get<Campaigns>().entries_;
    auto found = std::ranges::find(entries, value, name);
    return found == entries.end() || !found->running ? nullptr : &*found;
  }

 private:
  std::vector<CampaignEntry> entries_;
};

SUBJECT(Campaigns);

// What the token says.
struct AcceptedCode {
  // Signed as JSON by Redeem and read back by CashIn, so both depend on these field names.
  FIELDS(AcceptedCode, login, promotion, code, exp)
  std::string login, promotion, code;  // the promotion with its week
  int64_t exp = 0;
};

// "/a/summer" gives "summer". Without a slash rfind gives npos, which wraps to 0 when 1 is added,
// and the whole path is returned.
std::string LastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::string LoginOf(const Request& request) {
  std::string login = AccountOf(request.bearer, IdentityKey(*request.database).PublicKey(), request.now);
  if (login.empty()) throw Refusal(401, "nobody is logged in");
  return login;
}

// Each week the codes count anew.
std::string ThisWeeks(const CampaignEntry& campaign, const Request& request) {
  // Promotion "summer" in week 12 becomes "summer.12". CashIn relies on the dot.
  return campaign.promotion + "." + std::to_string(kWeeks.At(request.now).number);
}

// Counts the codes noted this week, whether they are paid or not.
int RedeemedBy(const Request& request, const std::string& login, const CampaignEntry& campaign) {
  return static_cast<int>(
      request.database->Number("SELECT count(*) FROM usedCodes WHERE login = ? AND campaign = ?", login,
                               ThisWeeks(campaign, request)));
}

}  // namespace

Answer Promotions::Campaign(Request& request) {
  game::CampaignResponse answer;
  if (const CampaignEntry* campaign = Campaigns::Find(request, &CampaignEntry::key, LastPart(request.path)))
    answer.active = game::CampaignResponse::Phase{campaign->promotion, "RUNNING"};
  return Json(answer);
}

Answer Promotions::Allowance(Request& request) {
  const std::string login = LoginOf(request);
  const CampaignEntry* campaign = Campaigns::Find(request, &CampaignEntry::promotion, LastPart(request.path));
  // An unknown campaign gets an empty allowance, not a refusal; a missing login has been refused
  // before.
  if (!campaign) return Json(game::AllowanceResponse{});
  int redeemed = RedeemedBy(request, login, *campaign);
  // With one code a week, 0 redeemed means he may redeem and hasn't taken part; 1 means the
  // reverse.
  const bool mayRedeem = redeemed < campaign->mostCodes;
  const bool takesPart = redeemed > 0;
  return Json(game::AllowanceResponse{redeemed, campaign->mostCodes, mayRedeem, takesPart});
}

// The game knows two refusals: 404 for a wrong code, and 400 for one too many.
Answer Promotions::Redeem(Request& request) {
  constexpr int64_t kTokenLasts = 600;
  const std::string login = LoginOf(request);
  auto asked = request.Body<game::CodeRedemptionMessage>();
  const CampaignEntry* campaign = Campaigns::Find(request, &CampaignEntry::promotion, asked.promotionKey);
  if (!campaign || std::ranges::count(campaign->codes, asked.canCode) == 0)
    throw Refusal(404, "a wrong code");
  const std::string promotion = ThisWeeks(*campaign, request);
  auto known =
      request.database->Query("SELECT paid FROM usedCodes WHERE login = ? AND campaign = ? AND code = ?",
                              login, promotion, asked.canCode);
  const bool used = known.Next();
  // A code noted but not yet paid may be sent again and gets a fresh token, even when the limit is
  // reached. With a limit of 1 and code A unpaid, A passes and B is refused. A paid code is
  // refused until the next week.
  if (used ? known.Int(0) != 0 : RedeemedBy(request, login, *campaign) >= campaign->mostCodes)
    throw Refusal(400, "used before");
  // A repeated code isn't noted twice, so it counts once towards the limit.
  if (!used)
    request.database->Run("INSERT INTO usedCodes (login, campaign, code) VALUES (?, ?, ?)", login, promotion,
                          asked.canCode);

  AcceptedCode accepted{login, promotion, asked.canCode, request.now + kTokenLasts};
  game::CodeRedemptionResponse answer;
  answer.status = "OK";
  answer.idToken = IdentityKey(*request.database).Sign(engine::ToJson(accepted), *request.errands);
  return Json(answer);
}

bool Promotions::CashIn(const Request& request, const std::string& token, std::string_view campaignKey) {
  const CampaignEntry* campaign = Campaigns::Find(request, &CampaignEntry::key, campaignKey);
  std::optional<std::string> text = SignedPayload(token, IdentityKey(*request.database).PublicKey());
  AcceptedCode code;
  // The dot in the prefix keeps "summer" from accepting a token for "summer2.12". The week itself
  // isn't compared, so a token from just before the turn of the week can still be cashed in until
  // it expires.
  if (!campaign || !text || !engine::FromJson(*text, code) || code.exp <= request.now ||
      !code.promotion.starts_with(campaign->promotion + "."))
    return false;
  // The account in the token has to be linked to the player who asks, so a token is of no use to
  // another player.
  const bool his = request.database->Number("SELECT count(*) FROM brandAccounts WHERE id = ? AND player = ?",
                                            code.login, request.playerId) > 0;
  auto waiting = [&] {
    return request.database->Number(
        "SELECT count(*) FROM usedCodes WHERE login = ? AND campaign = ? AND code = ? AND paid = 0",
        code.login, code.promotion, code.code);
  };
  if (!his || waiting() == 0) return false;
  // Marked before true is returned, so a second call with the same token finds nothing waiting and
  // the reward isn't granted again.
  request.database->Run("UPDATE usedCodes SET paid = 1 WHERE login = ? AND campaign = ? AND code = ?",
                        code.login, code.promotion, code.code);
  return true;
}

}  // namespace server

/*
 * Plays a fixed story of a player, Pip, and his friend Moss by calling the services of a staged
 * backend directly, and keeps a journal of it. Each action goes through Step, which notes it, adds
 * the answer or refusal and the pushes it caused, and then lets a second pass. The journal gets
 * the pages from ReadPages, which reads the open ones again and returns the last reading of the
 * others. With chooses the open pages. Random IDs are replaced by names, so that runs can be
 * compared. The order of the steps matters, since each one builds on the state that the earlier
 * ones left.
 */
using System.Text.Json.Nodes;
using Api;
using Google.Protobuf;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;
using MatchStats = Protocol.Rooms.MatchStats;

namespace Server.Tests;

/// <summary>
/// Records how the server answers a player's actions in the menus, and what they change on the pages of the client. Many actions are done twice, since the
/// second answer may differ.
/// </summary>
public sealed class PagesJournalTests : IDisposable
{
    /// <summary>
    /// Goes into the data of the invitation and into the signature that the invitation and the call
    /// share.
    /// </summary>
    const string kRoom = "QUABCD";

    /// <summary>Properties that identify an object in a list.</summary>
    static readonly string[] sNames = ["slot", "position", "id", "itemId", "offerId", "taskId", "missionId", "token", "playerId", "senderId"];

    /// <summary>Properties to leave out, because they repeat others or are different in each run.</summary>
    static readonly string[] sNoNews = ["status", "gameId", "playerForGame", "playerGames", "playerGame", "playerGameEncrypted", "profileId", "purchaseToken",
        "signature", "tag", "ticketId", "conditionAsJson", "incrementByAsJson", "rewardList"];

    /// <summary>Properties with images and texts, which the server sends unchanged from the content.</summary>
    static readonly string[] sContent =
        ["bg", "stile", "ltile", "det", "det_img", "btn_img", "tutorial", "tutorialData", "gamePlayTutorial", "elcd", "elpr", "gapl"];

    /// <summary>
    /// Holds the services, the accounts and the clock that all steps share. Time passes in the
    /// story when Wait is called on it.
    /// </summary>
    readonly StagedBackend mBackend = new();
    /// <summary>
    /// Pip acts in nearly all steps. Moss is the other side of friendships, invitations and pushes,
    /// and his pages of friends are read as well.
    /// </summary>
    readonly StagedPlayer mPip, mMoss;
    readonly JsonFacts mFacts;
    readonly Journal mJournal;
    /// <summary>
    /// Filled whenever the account store reports a push, and emptied only by Step. A push that is
    /// sent between two steps is therefore recorded with the later one.
    /// </summary>
    readonly List<string> mPushes = [];
    /// <summary>
    /// The last reading of each page. The key includes the player, because both have pages with the
    /// same names, such as "friends".
    /// </summary>
    readonly Dictionary<(StagedPlayer, string), List<(string Place, string Value)>> mSeen = [];

    /// <summary>Names of the pages that are read after the current steps. If there are none, all pages are read.</summary>
    string[] mOpenPages = [];
    /// <summary>
    /// Counts the matches of the whole story, so that each one has a room ID of its own: "match 1",
    /// "match 2" and so on.
    /// </summary>
    int mMatches;

    /// <summary>
    /// The order matters: the journal comes last, because creating it already reads all pages,
    /// which takes both players, the facts and the known names.
    /// </summary>
    public PagesJournalTests()
    {
        mPip = new(mBackend, "Pip");
        mMoss = new(mBackend, "Moss");
        // The first list tells how objects in lists are named in the journal, and the second one
        // joins everything that is left out of it.
        mFacts = new JsonFacts(mBackend.Began, sNames, [.. sNoNews, .. sContent])
        {
            // In these lists, the journal names an item by its position.
            Rows = ["record inventory battleCase", "crates crates", "daily wheel spinStatusInfo", "answer: spinStatusInfo", "daily wheel rewards"],
        };
        foreach (StagedPlayer who in (StagedPlayer[])[mPip, mMoss])
        {
            mFacts.Known[who.Id] = who.Name;
            mFacts.Known[who.ShortId] = $"{who.Name}'s number";
        }
        // With as many trophies as Pip, Moss would be ranked before or after him at random.
        The<AccountStore>().Run(store => The<League>().AddTrophies(store.Find(mMoss.Id)!.Game!, 7));
        // Bots turn up among other players, so their IDs need names too.
        foreach (Account bot in The<BotAccounts>().All) mFacts.Known[bot.Id] = bot.DisplayName;
        // Pushes are collected instead of being written at once, so that Step can place them below
        // the answer. The receiver must be among the known names.
        The<AccountStore>().Pushed += (to, push) => mPushes.AddRange(Describe($"{mFacts.Known[to]} is called:", push));
        mJournal = new Journal("pages", ReadPages);
    }

    public void Dispose() => mBackend.Dispose();

    [Fact]
    public void The_client_receives_the_recorded_data_after_each_action_of_the_player()
    {
        // The journal read all pages when it was created.
        mJournal.Add(["# begins", .. mSeen.SelectMany(page => page.Value).Select(fact => $"{fact.Place} {fact.Value}".TrimEnd())]);
        // After each step inside With, only the named pages are read. Each step outside of With reads all pages, and so also records what has changed on the
        // others, such as the leaderboards.
        With(Introduce, "profile", "record");
        // The same day is played twice. The second round meets a player who already has rewards,
        // crates and finished missions, and the calendar has moved on from "day-0-0" to "day-0-1".
        for (int time = 1; time <= 2; time++)
        {
            string today = $"day-0-{time - 1}"; // the first or second day in the first round of the calendar
            With(() => Play(MatchResult.Win), "record", "waiting", "missions", "crates");
            With(() => Play(MatchResult.Loss, eventId: "TDMRB"), "record", "waiting", "missions", "crates");
            With(OpenCrate, "record", "crates", "missions");
            With(() => Step("takes the present of the day", The<CalendarService>().CalendarRewardClaim(new() { Token = today }, mPip)), "record", "calendar");
            With(() => Step("takes it again", The<CalendarService>().CalendarRewardClaim(new() { Token = today }, mPip)), "record", "calendar");
            With(Spin, "record", "daily wheel", "wheel of outfits");
            With(TakeWhatWaits, "record", "waiting", "missions", "letters");
            // Stands outside of With, so all pages are read here, and changes that the day made on
            // unread pages are recorded too.
            Wait("the next day", 1);
        }
        With(WinTooMuch, "record", "crates");
        With(Shop, "record", "offers", "pocket money", "tasks");
        With(HaveTwice, "record", "waiting", "wheel of outfits");
        With(Meet, "record", "friends", "blocked", "asks to be friends", "invitations", "letters");
        With(WriteAndRead, "profile");
        With(SignUp, "sign-ups");
        // Nothing happens in this step. It only reads all pages, so that leftovers of the steps
        // above aren't mistaken for effects of the week that follows.
        mJournal.Note("looks at everything");
        Wait("a week later", 7);
        Wait("a month later", 30);
        With(() => Play(MatchResult.Win), "record");
        mJournal.Note("looks at everything");
        With(Leave, "profile", "maintenance", "updates");
        mJournal.Close();
    }

    void Introduce()
    {
        // One profile object is fetched, changed and sent twice, so both requests differ from the
        // stored profile in the name only.
        PlayerProfile profile = The<PlayerService>().GetPlayer(new(), mPip).Result.Profile;
        foreach (string name in (string[])["Pip the Great", "Pippin"])
        {
            profile.DisplayName = name;
            Step($"would be called {name}", The<PlayerService>().UpdatePlayer(new() { Profile = profile }, mPip));
        }
        foreach (string name in (string[])["zor-Moss", "zor-Pip", "zor-new", "no name"])
            Step($"asks whether {name} is free",
                The<PlayerService>().ValidateUsername(new() { Username = name, PlayerId = mPip.Id }, mPip));
        foreach (string code in (string[])["quack", "moo", ""])
            Step($"names '{code}' as whom he plays for",
                The<PlayerService>().UpdatePlayerForGame(new() { PlayerForGame = new() { CreatorCode = code } }, mPip));
        foreach (string code in (string[])["SNORE", "MOO"])
            Step($"follows the link of {code}", The<PlayerService>().ConsumeReferalCode(new() { ReferralCode = code, ReferralType = "creator" }, mPip));
        // Each request carries a single slot, so a change in the record can be traced to one item.
        // IGH-005 returns in Shop, where a clip is watched for it.
        foreach (var (slot, item) in new[] { ("hat", "IGH-001"), ("color", "7"), ("hat", "IGH-005"), ("emote_1", "IGE-002"), ("hat", "IGH-000") })
            Step($"would wear {item}", The<PlayerService>().UpdatePlayerForGame(
                new() { PlayerForGame = new() { Inventory = new() { Equipped = { new EquippedItem { Slot = slot, ItemId = item } } } } }, mPip));
    }

    /// <summary>
    /// Plays one match as both sides report it: the room announces start and outcome through
    /// IAccounts, the client starts and ends it through MatchService. The room's match ID, passed
    /// in the context of the client's request, ties the two together.
    /// </summary>
    void Play(MatchResult result, string eventId = "")
    {
        mMatches++;
        string match = $"match {mMatches}";
        var start = new MatchStart(match, (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, eventId, [mPip.Id]) { BotIds = [BotAccounts.IdOf(5)] };
        // The reports of the room are no steps of their own. What they change appears in the
        // journal under the step that ends the match. Wait makes a failure surface here.
        The<IAccounts>().MatchStartedAsync(start).Wait();
        StartMatchRequest begins = new() { EventId = eventId, Context = { [Matches.kRoomMatch] = new Value { StringValue = match } } };
        // The client ends the match by the ID it gets here, which is not the ID of the room.
        string id = The<MatchService>().StartMatch(begins, mPip).Result.MatchId;
        // Reported before the client ends the match, so that the result is there when it asks.
        // Times and statistics are the same for wins and losses, so differences in the journal
        // come from the result or the event.
        The<IAccounts>().MatchEndedAsync(new MatchOutcome
        {
            RoomMatchId = match,
            PlayerId = mPip.Id,
            Mode = (int)GameMode.QUORREL,
            Map = (int)GameMap.PUMBLE_WAR,
            EventId = eventId,
            Rules = "rumble",
            Result = result,
            Seconds = 180,
            SecondsAlive = 100,
            Statistics = new Dictionary<string, int> { [MatchStats.KILLS] = 3, [MatchStats.DEATHS] = 1 },
        }).Wait();
        // Ending the same match again shows whether the second answer differs, and whether
        // anything is paid twice.
        for (int time = 1; time <= 2; time++)
            Step($"{result} {eventId}", The<MatchService>().EndMatch(new() { MatchId = id }, mPip));
    }

    /// <summary>Wins so often that there is no slot left for the last crate.</summary>
    void WinTooMuch()
    {
        // These wins come on top of the crates that the two days have left behind.
        for (int match = 1; match <= 3; match++) Play(MatchResult.Win);
    }

    void OpenCrate()
    {
        // Needs a crate in the first slot, or the index throws. That is why a match has to be won
        // before this is called.
        string crate = The<PlayerService>().GetPlayerCrate(new(), mPip).Result.Crates[0].ItemId;
        // Names the slot beside the item ID, and serves all three requests, which are about the
        // same crate.
        Dictionary<string, Value> firstSlot = new() { ["slotIndex"] = new Value { IntValue = 0 } };
        // Tried before the clock of the crate has been started, to record the answer to a request
        // that comes too early.
        Step("would open a crate at once",
            The<PlayerService>().ClaimItem(new() { ItemId = crate, Type = ClaimType.Battlecase, Context = { firstSlot } }, mPip));
        Step("starts its clock", The<PlayerService>().UnlockItem(new() { ItemId = crate, Context = { firstSlot } }, mPip));
        Watch("cspd#0"); // makes the crate in the first slot open sooner
        // Time passes without an entry here, so whatever the hour changes is recorded with the
        // opening of the crate.
        mBackend.Wait(TimeSpan.FromHours(1));
        Step("opens it", The<PlayerService>().ClaimItem(new() { ItemId = crate, Type = ClaimType.Battlecase, Context = { firstSlot } }, mPip));
    }

    /// <summary>
    /// Takes both halves of a video ad: registering it yields a reward that is held back, and
    /// claiming that reward by its ID pays it out.
    /// </summary>
    void Watch(string place)
    {
        RegisterWatchAdReply ad = The<EscrowService>().RegisterWatchAd(new() { PlacementId = place }, mPip).Result;
        // The reply is needed below, so the call is made first, and Step gets it as a finished
        // task. The pages are read only now, so its effects are still recorded with this step.
        Step($"would watch a clip for {place}", Task.FromResult(ad));
        // Without a held reward there is nothing to claim, and the journal has only the answer to
        // the registration.
        if (ad.Escrow is { } reward) Step("has watched it", The<EscrowService>().ClaimEscrow(new() { EscrowId = reward.EscrowId }, mPip));
    }

    void Spin()
    {
        // Five turns in a row, so the journal also shows how the answers change within one day.
        for (int turn = 1; turn <= 5; turn++)
            Step("turns the wheel", The<SpinnerService>().ClaimSpinnerReward(new() { Type = SpinnerType.Dailyspin }, mPip));
        // The player can't pay for this one. It has to stay that way, because HaveTwice relies on
        // turns being counted from its own first one.
        Step("turns that of outfits", The<SpinnerService>().ClaimSpinnerReward(new() { Type = SpinnerType.Store }, mPip));
    }

    void TakeWhatWaits()
    {
        // The list is fetched once, so a reward that is created by claiming another one isn't
        // taken in this loop.
        foreach (EscrowEntry waiting in The<EscrowService>().GetEscrows(new(), mPip).Result.Escrows)
            Step($"takes what waits ({waiting.Type})", The<EscrowService>().ClaimEscrow(new() { EscrowId = waiting.EscrowId }, mPip));
        // Fetched after the rewards were claimed, so that missions which this has completed are
        // included. The request names the types from the rules, and so covers new ones too.
        FetchMissionsReply missions = The<MissionService>().FetchMissions(new() { MissionTypes = { The<MissionRules>().Types.Keys } }, mPip).Result;
        IEnumerable<string> completed = missions.Missions.Where(mission => mission.IsCompleted).Select(mission => mission.MissionId);
        // All completed missions go into one request, which is sent even if there are none.
        Step("takes what missions pay", The<MissionService>().ClaimMissionRewards(new() { MissionIds = { completed } }, mPip));
        // Each letter is read before it is deleted, so both actions find it.
        foreach (PlayerMessage letter in The<MessageService>().GetMessages(new(), mPip).Result.Messages)
            foreach (string action in (string[])["read", "delete"])
                Step($"would {action} {letter.Id}", The<MessageService>().PerformAction(new() { MessageId = letter.Id, Action = action }, mPip));
    }

    void Shop()
    {
        // Sets the gems to 3,000, whatever the player had. This isn't a step, so the change is
        // recorded together with the first purchase.
        The<AccountStore>().Run(store => store.Find(mPip.Id)!.Game!.Wallet["gem"] = 3_000);
        (string Item, string Currency)[] purchases =
        [
            ("IAC-1", "gem"), ("IGS-3", "gem"), ("IGS-3", "gem"), ("crate_rare", "gem"), ("IGS-1-MIN-1", "gold"), ("IGE-007", "gold"),
            ("OFF-10-GEM-CRATE", "gem"), ("OFF-DAILY-GIFT", "custom"), ("OFF-DAILY-GIFT", "custom"), ("BP-PR", "gem"), ("BPTS-1", "gem"),
        ];
        // IGS-3 and OFF-DAILY-GIFT are each bought twice in a row, which records how the server
        // answers when the player already has the item or has used the offer.
        foreach (var (item, currency) in purchases)
            Step($"buys {item}", The<PurchaseService>().MakePurchase(
                new() { ItemId = item, Quantity = 1, Currency = currency, CostId = StagedLife.kCostId }, mPip));
        foreach (string place in (string[])["free_coin", "free_ad_crate", "home", "free_skin#IGH-005"]) Watch(place);
        // Goes through a purchase in the pretend store: find the product of the item, pay for it,
        // then show the receipt with the token of the payment to get the goods.
        foreach (string item in (string[])["IAG-2", "IAG-3"])
        {
            // Both items must have a product, since the result is used without a check for null.
            string product = The<Storefront>().ProductOf(item)!;
            PayReply paid = The<PretendStoreService>().Pay(new() { OrderId = item, ProductId = product, ItemId = item }, mPip).Result;
            Step($"pays for {item}", Task.FromResult(paid));
            // The same receipt is shown twice, so the journal tells what a used one brings. If
            // there was no payment, the token in it is empty, and the answer to that is recorded.
            for (int time = 1; time <= 2; time++)
                Step("gets it", The<PurchaseService>().MakePurchase(new()
                {
                    ItemId = item,
                    ProductId = product,
                    CostId = PretendTill.kCostId,
                    Receipt = $$"""{"productId":"{{product}}","purchaseToken":"{{paid.Payment?.PurchaseToken}}"}""",
                }, mPip));
        }
    }

    /// <summary>Wins outfits that the player already owns, on the wheel and in the pass, and trades them for something else.</summary>
    void HaveTwice()
    {
        // Also names the last turn as "turn-12" in the repeated request below. If a turn of this
        // wheel were paid for earlier in the story, that ID would belong to another turn than the
        // last.
        const int kTurns = 12;
        for (int turn = 1; turn <= kTurns; turn++)
            Step("turns the wheel of outfits", The<SpinnerService>().ClaimSpinnerReward(new() { Type = SpinnerType.Store }, mPip));
        // The turns of this wheel are numbered from 1. The attempts in Spin don't count, since the player couldn't pay for them.
        Step("asks again for the last turn", The<SpinnerService>().ClaimSpinnerReward(
            new() { Type = SpinnerType.Store, ClaimRewards = { new Reward { AppliedTo = $"turn-{kTurns}" } } }, mPip));
        // The second trade asks for the same outfit again, to record the answer once the first one
        // has been dealt with.
        for (int time = 1; time <= 2; time++)
            Step("trades IGSK-3-2", The<SpinnerService>().ConvertReward(new() { Type = SpinnerType.Store, ItemId = "IGSK-3-2" }, mPip));
        // Puts the outfit straight into the account, so that the one from the pass is a duplicate.
        // Claiming is tried first, and then the trade that replaces it.
        The<AccountStore>().Run(store => store.Find(mPip.Id)!.Game!.Owned.Add("IGSK-1-2"));
        // Asks for rewards of the pass only, so others that wait stay untouched.
        foreach (EscrowEntry waiting in The<EscrowService>().GetEscrows(new() { EscrowTypes = { (int)HeldFor.Pass } }, mPip).Result.Escrows)
            Step("would take what the pass has brought", The<EscrowService>().ClaimEscrow(new() { EscrowId = waiting.EscrowId }, mPip));
        for (int time = 1; time <= 2; time++)
            Step("takes what there is instead", The<PlayerService>().ConvertRewardV2(new() { ItemId = "IGSK-1-2", Type = ConvertRewardType.PumblePass }, mPip));
    }

    void Meet()
    {
        // Pages count from 1. Three of them cover up to six friends and nine search results, and a
        // page past the end shows how an empty one is answered.
        for (int page = 1; page <= 3; page++)
        {
            Step($"turns to page {page} of his friends", The<FriendService>().GetFriendsList(new() { Count = 2, Page = page }, mPip));
            Step("and of all who are called something like Pip", The<PlayerService>().SearchPlayers(
                new() { SearchTerm = "pip", RecordsPerPage = 3, PageNumber = page }, mPip));
        }
        Step("looks for Moss", The<PlayerService>().SearchPlayers(new() { SearchTerm = "mos", RecordsPerPage = 5, PageNumber = 1 }, mPip));
        // The second round starts from another state than the first: by then, Moss has accepted a
        // request to be friends, so following the link and the invitation are repeated between
        // players who know each other.
        for (int time = 1; time <= 2; time++)
        {
            // The code is only needed for the next step, so fetching it isn't recorded by itself.
            string code = The<PlayerService>().GenerateReferalCode(new(), mPip).Result.ReferralCode;
            Step("Moss follows his link", The<PlayerService>().ConsumeReferalCode(new() { ReferralCode = code }, mMoss));
            Step("Moss thanks him", Push(mMoss, mPip, "ref_acc"));
            Step("pokes Moss", Push(mPip, mMoss, "poke"));
            // The expiry is the largest possible number, so that the journal shows what becomes of
            // a time far beyond any sensible one. The room in the data and in the signature is the
            // same.
            Step("asks Moss into his room", The<RequestService>().Send(new()
            {
                Data = new() { Type = RequestType.Match, ReceiverId = mMoss.Id, Signature = SignatureOf(kRoom), DataAsJson = $$"""{"room":"{{kRoom}}"}""" },
                ExpireAt = long.MaxValue,
            }, mPip));
            // The tag of the push equals the signature of the invitation, which ties the call to
            // it.
            Step("calls him", Push(mPip, mMoss, "mreq", SignatureOf(kRoom)));
            Step("looks at Moss", The<PlayerService>().DescribePlayers(new() { PlayerIds = { mMoss.Id } }, mPip));
            // Everything before this happens while the link counts, and the same poke is sent
            // again afterwards, so the journal shows both answers side by side.
            Step("parts with Moss", The<FriendService>().RemoveFriend(new() { FriendId = mMoss.Id }, mPip));
            Step("pokes him all the same", Push(mPip, mMoss, "poke"));
            // Comes after the parting, so the request is made between players who aren't friends.
            Step("asks to be his friend", The<RequestService>().Send(
                new() { Data = new() { Type = RequestType.Friend, ReceiverId = mMoss.Id, Signature = SignatureOf("FRIEND") } }, mPip));
            // Moss has to give the signature of Pip's request. He can compute the same one,
            // because it puts the two IDs in a fixed order and not in that of sender and receiver.
            Step("Moss says yes", The<RequestService>().Respond(
                new() { Type = RequestType.Friend, Signature = SignatureOf("FRIEND"), Action = "accept" }, mMoss));
            // The journal shows times in minutes. After this pause, the times of the second round differ.
            mBackend.Wait(TimeSpan.FromMinutes(5));
        }
    }

    /// <summary>Stores data of the client, reports a player, and reads the levels of the season pass and the trophy road.</summary>
    void WriteAndRead()
    {
        // Each text is read back at once. The second uses the same key with another value, so the
        // journal shows what is left of the first.
        foreach (string text in (string[])["""{"a":1}""", """{"a":2}"""])
        {
            Step("keeps something of his game's own", The<PlayerService>().UpdateClientManagedPlayer(new() { ClientDataAsJson = text }, mPip));
            Step("reads it", The<PlayerService>().GetClientManagedPlayer(new(), mPip));
        }
        // The message has a line break and U+202E, a character that reverses the direction of the
        // text after it. The lines added below show in what form they are stored.
        Step("reports Moss", The<PlayerService>().ReportPlayer(
            new() { UserId = mMoss.Id, Reasons = { ReportReason.Spam, ReportReason.BadName }, Message = "too\nloud\u202e" }, mPip));
        // Reports appear on no page of the client, so they are read from the database. Their lines
        // belong to the step above, and the IDs in them are turned into names.
        var reports = The<AccountStore>().Run(store => store.Query("SELECT account, reported, reasons, message FROM reports",
            row => (By: row.GetString(0), Reported: row.GetString(1), Reasons: row.GetString(2), Message: row.GetString(3))));
        foreach (var (by, reported, reasons, message) in reports)
            mJournal.Add([$"{mFacts.Known[by]} says of {mFacts.Known[reported]}: {reasons}, {message}"]);
        // The seasons come from the server's own list, so this loop follows the content.
        foreach (TournamentEntry season in The<TournamentService>().FetchAvailable(new(), mPip).Result.Tournaments)
            Step($"reads the steps of {season.Id}",
                The<TournamentService>().FetchTournamentConfig(new() { TournamentId = season.Id, ConfigId = "levels" }, mPip));
    }

    void SignUp()
    {
        // Lists and events are taken from the rules, so a new one in the content adds steps to the
        // journal.
        foreach (string list in The<EventRules>().PreRegistration.Select(list => list.Id))
            Step($"signs up ({list})", The<SignUpService>().PreRegister(new() { PreRegistrationId = list }, mPip));
        // Only events with a condition for taking part are looked at in detail.
        var eventsWithSignUp = The<EventRules>().Events.Where(entry => (EventEligibilityType)entry.Eligibility.Type != EventEligibilityType.None);
        foreach (string id in eventsWithSignUp.Select(entry => entry.Id))
            Step($"looks at {id}", The<EventService>().FetchEventDetails(new() { EventId = id }, mPip));
    }

    void Leave()
    {
        // Replaces all notices at once. The maintenance ends after a day by the server's clock,
        // while the update has no end.
        The<NoticeBoard>().Current = new() { Maintenance = new() { Until = The<ServerClock>().Now.AddDays(1) }, Update = new("9.0.0") { Forced = false } };
        // There is no answer to describe here, so the step is noted without Step.
        mJournal.Note("the server will be worked on");
        // Two days are longer than the one day of maintenance, so its notice should be gone from
        // the page, and the one about the update should remain.
        Wait("that is done", days: 2);
        // Asked twice, since a deletion is already under way the second time. The last step then
        // reads how it stands.
        for (int time = 1; time <= 2; time++) Step("would leave for good", The<PlayerService>().CreatePlayerDelete(new(), mPip));
        Step("how long that takes", The<PlayerService>().GetPlayerDelete(new(), mPip));
    }

    /// <summary>
    /// Only starts the push and returns its task, so that the caller can pass it to Step. The kind
    /// goes into the inner object, the tag beside it, and the tag stays empty unless the push
    /// refers to a request.
    /// </summary>
    Task<SendPushReply> Push(StagedPlayer from, StagedPlayer to, string kind, string tag = "") => The<MessageService>().SendPush(
        new() { ToPlayerIds = { to.Id }, DataAsJson = $$$"""{"tag":"{{{tag}}}","data":{"type":"{{{kind}}}"}}""" }, from);

    /// <summary>Signature of a request between Pip and Moss. It is the same whoever sends the request.</summary>
    string SignatureOf(string about) =>
        string.CompareOrdinal(mPip.Id, mMoss.Id) > 0 ? $"{about}_{mPip.Id}_{mMoss.Id}" : $"{about}_{mMoss.Id}_{mPip.Id}";

    /// <summary>
    /// Moves the clock first, so that the note reads the pages as they are afterwards. Unlike Step,
    /// it leaves collected pushes alone, and they are recorded with the next action.
    /// </summary>
    void Wait(string step, int days)
    {
        mBackend.Wait(days);
        mJournal.Note(step);
    }

    /// <summary>Records what an action has changed on the pages, its answer, and the notifications that it sent. Then a second passes.</summary>
    void Step<T>(string step, Task<T> deed) where T : IMessage
    {
        // The action was started when the argument was evaluated, so waiting for its result here
        // ensures that the pages are read after it. An answer without a status throws.
        ErrorCode answer = Protocol.Replies.StatusOf(deed.Result)!.Code;
        mJournal.Note(step);
        // A success is described fact by fact, and a refusal is a single line with its code.
        mJournal.Add(answer == ErrorCode.Success ? Describe("answer:", deed.Result) : [$"refused: {answer}"]);
        mJournal.Add(mPushes);
        mPushes.Clear();
        // Comes last, so that the pages above show the moment of the action, and the next action
        // happens at a later time.
        mBackend.Wait(TimeSpan.FromSeconds(1));
    }

    /// <summary>
    /// The names serve as keys of the readings, as places in the journal and as arguments of With,
    /// so renaming a page means changing all of them. The pages are functions, because only open
    /// ones are to be read.
    /// </summary>
    IEnumerable<(string Place, Func<IMessage> Page)> PagesOf(StagedPlayer who) =>
    [
        ("record", () => The<PlayerService>().GetPlayerForGame(new(), who).Result.PlayerForGame),
        ("crates", () => The<PlayerService>().GetPlayerCrate(new(), who).Result),
        ("calendar", () => The<CalendarService>().GetCalendarRewardStatus(new(), who).Result),
        ("tasks", () => The<TaskService>().FetchTasks(new() { Type = TaskType.Alltasks }, who).Result),
        ("daily wheel", () => The<SpinnerService>().GetSpinnerRewards(new() { Type = SpinnerType.Dailyspin }, who).Result),
        ("wheel of outfits", () => The<SpinnerService>().GetSpinnerRewards(new() { Type = SpinnerType.Store }, who).Result),
        ("waiting", () => The<EscrowService>().GetEscrows(new(), who).Result),
        ("missions", () => The<MissionService>().FetchMissions(new() { MissionTypes = { The<MissionRules>().Types.Keys } }, who).Result),
        ("offers", () => The<OfferService>().GetOffers(new(), who).Result),
        ("events", () => The<EventService>().FetchEvents(new(), who).Result),
        ("sign-ups", () => The<SignUpService>().FetchAvailable(new(), who).Result),
        ("seasons", () => The<TournamentService>().FetchAvailable(new(), who).Result),
        ("news", () => The<AnnouncementService>().FetchAnnouncement(new(), who).Result),
        ("pocket money", () => The<PretendStoreService>().Look(new(), who).Result),
        ("level rewards", () => The<PlayerService>().GetLevelProgressionRewardStatus(new(), who).Result),
        .. The<LeagueRules>().Boards.Select(board => PageOfBoard(board.Id, who)),
        ("maintenance", () => The<MaintenanceService>().CheckScheduledMaintenance(new(), who).Result),
        ("updates", () => The<MaintenanceService>().FetchUpdateInfo(new(), who).Result),
        ("Moss's card", () => The<PlayerService>().GetPlayerForGame(new() { PlayerId = mMoss.Id }, who).Result.PlayerForGame),
        .. PagesOfFriends(who),
    ];

    (string Place, Func<IMessage> Page) PageOfBoard(string id, StagedPlayer who) => ($"board {id}", () => Board(id, who));

    LeaderboardReply Board(string id, StagedPlayer who)
    {
        // Three rows are enough to see changes at the top, while the player's own row is returned
        // separately.
        LeaderboardReply board = The<TournamentService>().Leaderboard(new() { TournamentId = id, RecordsPerPage = 3, PageNumber = 1 }, who).Result;
        // Players with the same score are sorted by their IDs, which are random.
        board.Self.Position = 0;
        return board;
    }

    /// <summary>
    /// Kept apart from the other pages because these are read for Moss too: what Pip does in Meet
    /// changes both sides.
    /// </summary>
    IEnumerable<(string Place, Func<IMessage> Page)> PagesOfFriends(StagedPlayer who) =>
    [
        ("profile", () => The<PlayerService>().GetPlayer(new(), who).Result),
        ("friends", () => The<FriendService>().GetFriendsList(new(), who).Result),
        ("blocked", () => The<FriendService>().GetBlockedList(new(), who).Result),
        ("asks to be friends", () => The<RequestService>().PendingRequests(new() { Type = RequestType.Friend }, who).Result),
        ("invitations", () => The<RequestService>().PendingRequests(new() { Type = RequestType.Match }, who).Result),
        ("letters", () => The<MessageService>().GetMessages(new(), who).Result),
    ];

    /// <summary>Reads the open pages again. Returns the content of all pages, as it was when each was last read.</summary>
    IEnumerable<(string Place, string Value)> ReadPages()
    {
        // Pip's pages are recorded under their plain names, and those of Moss with his name in
        // front, as in "Moss: friends". Both are opened by the plain name, so With("friends")
        // reads the page for each of them.
        foreach (var (name, page) in PagesOf(mPip)) Read(mPip, name, name, page);
        foreach (var (name, page) in PagesOfFriends(mMoss)) Read(mMoss, name, $"{mMoss.Name}: {name}", page);
        // Includes pages that weren't read this time. Their old facts are returned again, so they
        // look unchanged instead of empty.
        return mSeen.Values.SelectMany(facts => facts);

        void Read(StagedPlayer who, string name, string place, Func<IMessage> page)
        {
            // A name in With that matches no page isn't reported. It merely leaves the page unread
            // until all pages are open again.
            bool isOpen = mOpenPages.Length == 0 || mOpenPages.Contains(name);
            // Replaces the former reading completely, so facts that have vanished from the page
            // are gone here too.
            if (isOpen) mSeen[(who, name)] = [.. Look(place, page())];
        }
    }

    /// <summary>Does steps after which only these pages are read. Changes on other pages are recorded with the next step outside of this method.</summary>
    void With(Action deeds, params string[] pages)
    {
        // Calls must not be nested, because the inner one would open all pages for the rest of the
        // outer one.
        mOpenPages = pages;
        deeds();
        mOpenPages = [];
    }

    T The<T>() where T : notnull => mBackend.The<T>();

    /// <summary>
    /// Goes from the message through protobuf's JSON format to pairs of place and value. The
    /// property names in the lists at the top are therefore those of the JSON, not those of the C#
    /// classes.
    /// </summary>
    IEnumerable<(string Place, string Value)> Look(string place, IMessage page) =>
        mFacts.Look(place, JsonNode.Parse(JsonFormatter.Default.Format(page)));

    /// <summary>
    /// Makes one line of each fact, for answers and pushes alike. The place becomes the start of
    /// the line, and "answer:" must match the entry in Rows that begins with it.
    /// </summary>
    IEnumerable<string> Describe(string place, IMessage answer) => Look(place, answer).Select(fact => $"{fact.Place} {fact.Value}".TrimEnd());
}

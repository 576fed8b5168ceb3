/*
 * Leads one player through weeks of matches, purchases, rewards and waiting, and notes in a
 * journal what each step does to the account. Step is the core: it runs a deed on the account
 * through mLife, then has mJournal note the step, with DescribeAccount supplying the state. The
 * StagedLife holds the account, the clock and the last answer, which all methods share. Steps
 * build on what earlier ones left behind, such as crates, hats and gems, so moving or adding one
 * can change the records of those that follow.
 */
using System.Text.Json;
using Api;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests;

/// <summary>Records how a player's account changes through what they earn, buy, trade and lose.</summary>
public sealed class LifeJournalTests : IDisposable
{
    readonly StagedLife mLife = new();
    readonly JsonFacts mFacts;
    readonly Journal mJournal;

    public LifeJournalTests()
    {
        // Must be set before the journal is made, since the journal is given DescribeAccount,
        // which reads mFacts.
        mFacts = new JsonFacts(mLife.Began, names: ["Id", "Item"], omitted: ["Matches", "Purchases"]) { Rows = ["Slots"] };
        mJournal = new Journal("life", DescribeAccount);
    }

    public void Dispose() => mLife.Dispose();

    /// <summary>Returns the server's last answer and the player's record, without its matches and purchases.</summary>
    IEnumerable<(string Place, string Value)> DescribeAccount()
    {
        var record = JsonSerializer.SerializeToNode(mLife.Record);
        // Deeds that get an answer store it in mLife.Answer, so refusals show up in the journal
        // even where the account stays the same.
        return mFacts.Look(place: "", record).Prepend(("answer", $"{mLife.Answer}"));
    }

    [Fact]
    public void Everything_that_a_player_does_in_a_few_weeks_changes_the_account_as_recorded()
    {
        Step("wins his very first match", (_, game) => mLife.Play(game, MatchResult.Win));
        // Sets the amounts outright, so that the purchases in later steps start from a known
        // wealth, however much the first match brought.
        Step("has played for long", (_, game) =>
        {
            game.Statistics[PlayerStatistics.MATCHES] = 100;
            game.Wallet["gold"] = 90_000;
            game.Wallet["gem"] = 5_000;
            game.CrateLuck.Won = 20;
        });
        // The second pass shows what the same four results bring once the first ones have counted.
        for (int time = 1; time <= 2; time++)
        {
            Step("wins", (_, game) => mLife.Play(game, MatchResult.Win, kills: 3));
            Step("draws", (_, game) => mLife.Play(game, MatchResult.Draw, kills: 1));
            Step("loses", (_, game) => mLife.Play(game, MatchResult.Loss));
            Step("leaves", (_, game) => mLife.Play(game, MatchResult.Loss, kills: 2, quit: true));
        }
        Step("wins in the playground", (_, game) => mLife.Play(game, MatchResult.Win, mode: GameMode.SQUID_ROYALE));
        Step("is second in a royale", (_, game) => mLife.Play(game, MatchResult.Loss, kills: 2, mode: GameMode.BATTLE_ROYALE, place: 2));
        Step("wins an event", (_, game) => mLife.Play(game, MatchResult.Win, eventId: "TDMRB"));
        Step("wins it again", (_, game) => mLife.Play(game, MatchResult.Win, eventId: "TDMRB"));
        Step("had hardly begun it when all others left", (_, game) => mLife.Play(game, MatchResult.Win, eventId: "TDMRB", seconds: 1));
        // Needs crates in slots 0 and 1, which the matches above must have brought.
        OpenCrates();
        Spend();
        Turn(SpinnerType.Dailyspin, times: 3);
        Turn(SpinnerType.Store, times: 2);
        for (int day = 1; day <= 3; day++) LiveThroughDay();
        // Only the first reading brings the reward in a letter.
        foreach (string action in (string[])["read", "read", "delete"])
            Step($"would {action} all his letters", (_, game) =>
            {
                foreach (var letter in The<Inbox>().Open(game, Now)) The<Inbox>().Act(game, letter.Id, action, Now);
            });
        Wait("a week later", 7);
        Step("wins", (_, game) => mLife.Play(game, MatchResult.Win, kills: 3));
        Wait("a month later", 30);
        HaveTooMuch();
        MeetPeople();
        LookAhead();
        Step("opens a crate after many without a new hero", (_, game) =>
        {
            game.CrateLuck.SinceNewHero = 99;
            mLife.Give(game, "crate_epic");
        });
        // Claimed equals the number of calendar days, so the calendar is used up. The second
        // LookAhead then shows what is open to such a player after a month.
        Step("is far up in the league and through with the calendar", (_, game) =>
        {
            game.Statistics[PlayerStatistics.TROPHIES] = 5_000;
            game.Calendar.Claimed = The<CalendarRules>().Days.Count;
        });
        Wait("its season ends", 30);
        LookAhead();
        // Has to stay last, after the final note.
        mJournal.Close();
    }

    /// <summary>Records what the player gets in place of items that they already have or no longer need. Then the player sells pets.</summary>
    void HaveTooMuch()
    {
        // Each item is given twice in a row, so the second time the player surely has had it
        // before. The hat IGH-004 is needed again below, as the one that the pass brings in vain.
        foreach (string item in (string[])["IGH-004", "IGF-001", "IGS-3", "trp", "xp"])
            for (int time = 1; time <= 2; time++) StepWithRewards($"gets {item}", (game, grant) => The<Grants>().Give(game, [new Goods(item, 1)], Now, grant));
        StepWithRewards("gets more cards than a hero can use", (game, grant) => The<Grants>().Give(game, [new Goods("IGT-3", 90_000)], Now, grant));
        Step("has gems", (_, game) => game.Wallet["gem"] = 2_000);
        StepWithRewards("turns the wheel of outfits again and again", (game, grant) =>
        {
            // All forty turns make up one step, so the journal shows their sum rather than forty
            // entries.
            for (int turn = 1; turn <= 40; turn++)
            {
                // The wheel remembers what is in the grant as the reward of this turn, so each turn needs an empty one.
                var won = new Grant();
                The<Spinner>().Turn(game, SpinnerType.Store, asked: "", Now, won);
                grant.Add(won);
            }
        });
        Step("the pass brings a hat that he has", (_, game) =>
            game.Held.Add(new HeldReward { Id = "hat", For = HeldFor.Pass, Goods = [new Goods("IGH-004", 1)] }));
        // Claim finds the reward by its own id, "hat", whereas Trade below goes by the item,
        // IGH-004. The claim comes first, to record its answer while the reward is still held.
        StepWithRewards("would take it", (game, grant) => mLife.Answer = The<HeldRewards>().Claim(game, "hat", Now, grant));
        // The second trade must be refused.
        for (int time = 1; time <= 2; time++)
            StepWithRewards("takes what there is instead", (game, grant) => mLife.Answer = The<HeldRewards>().Trade(game, "IGH-004", Now, grant));
        Step("walks with a pet", (_, game) =>
        {
            mLife.Give(game, "IGP-002", 7);
            game.Equipped["pet"] = "IGP-002";
        });
        // The quantity is read when the step runs, so it includes the pet that is worn and any
        // that earlier steps left over.
        Step("sells it with all its kind", (call, game) =>
            The<ItemDesk>().Sell(call, game, new SellItemRequest { ItemId = "IGP-002", Quantity = game.Coins("IGP-002") }));
    }

    /// <summary>Records whose friend requests and invitations reach the player, who accepts the first friend request.</summary>
    void MeetPeople()
    {
        const string room = "QUABCD";
        List<RequestData> requests = [];
        Step("has met some", (_, game) => game.Met.AddRange(["bot00000000000000021", "bot00000000000000034"]));
        // Bots send friend requests from time to time. A second look shortly after must not bring another one.
        foreach (int days in (int[])[0, 0, 1, 3])
        {
            mLife.Wait(days);
            requests = RecordRequests($"{days} days later");
        }
        // Relies on a friend request still being open at the last look; an empty list would throw
        // here.
        RequestData first = requests[0];
        RespondRequest yes = new() { Type = RequestType.Friend, Signature = first.Signature, Action = "accept" };
        Step("says yes to one", (call, _) => mLife.Answer = Requests.Answer(call, yes));
        RecordRequests("looks again");
        // One invitation comes from the sender whose request was just accepted, the other from
        // another bot, so the next look shows whose gets through.
        foreach (string person in (string[])[first.SenderId, "bot00000000000000012"])
            Step("is asked into a room", (call, _) => Requests.Invite(call.Store, person, StagedLife.kMe, room, "{}", Now));
        RecordRequests("looks again", RequestType.Match);
        mLife.Wait(1);
        RecordRequests("comes too late", RequestType.Match);

        // Records whose requests wait for the player's answer, and returns these requests.
        List<RequestData> RecordRequests(string when, RequestType type = RequestType.Friend)
        {
            List<RequestData> open = [];
            // The requests are copied into a list while the step runs, so they can be used after
            // the call has ended.
            Step(when, (call, game) =>
            {
                // Gives a bot the chance to write before the open requests are read, so a new
                // request appears in the same look.
                if (type == RequestType.Friend) The<Requests>().SendFriendRequestFromBot(call, game);
                open = [.. Requests.Pending(call, type)];
            });
            mJournal.Note("who asks him", open.Select(request => request.SenderId));
            return open;
        }
    }

    /// <summary>Records the open calendar days and missions of two days, after a wrong date has locked the calendar for months.</summary>
    void LookAhead()
    {
        // 9,000,000 seconds are about 104 days, far beyond the two days that are looked at here.
        Step("has had a wrong date", (_, game) => game.Calendar.NextOpens = Now + 9_000_000);
        for (int day = 1; day <= 2; day++)
        {
            List<string> open = [];
            // Runs the deed without Step, as only the two lists are to be noted. Spreading them
            // into a list runs the lazy queries while the account is at hand.
            mLife.Do((_, game) => open = [.. OpenCalendarDays(game), .. OpenMissions(game)]);
            mJournal.Note("finds open", open);
            mLife.Wait(1);
        }
    }

    IEnumerable<string> OpenCalendarDays(GameRecord game) =>
        from day in The<LoginCalendar>().Days(game, Now)
        where day.IsAvailable
        select $"the calendar's {day.Token}";

    IEnumerable<string> OpenMissions(GameRecord game)
    {
        List<string> types = [.. The<MissionRules>().Types.Keys];
        // Must come before List, so that missions are renewed for the present day. It runs as soon
        // as the method is called, while the query below waits until its result is read.
        The<Missions>().BringUpToDate(game, types, Now);
        return from mission in The<Missions>().List(game, types, Now)
               let tags = string.Join(' ', mission.Tags)
               let hours = (mission.ValidTill - Now) / 3600
               select $"{mission.Type} ({tags}): {mission.Name}, {mission.CurrentValue} of {mission.TargetValue}, for {hours} hours";
    }

    /// <summary>Runs a step, and records what it has changed and which rewards the player is shown for it.</summary>
    void StepWithRewards(string step, Action<GameRecord, Grant> deed)
    {
        // Created outside the step, so the rewards can be read once the deed has filled it. A
        // duplicate is noted in the form "50 gold for IGH-004": what the player got, then the item
        // it replaces.
        var grant = new Grant();
        Step(step, (_, game) => deed(game, grant));
        IEnumerable<string> rewards = grant.Shown.Select(reward => $"{reward.Quantity} {reward.ItemId}");
        IEnumerable<string> replacements = grant.Duplicates.Select(owned => $"{owned.Value.Quantity} {owned.Value.Id} for {owned.Key}");
        mJournal.Note("is told", rewards.Concat(replacements));
    }

    void OpenCrates()
    {
        // StartUnlock is given the crate's name along with its slot, so both slots must be filled
        // by now.
        Step("starts the clocks of two crates", (_, game) =>
        {
            for (int slot = 0; slot < 2; slot++) The<Crates>().StartUnlock(game, slot, game.Slots[slot].Crate, Now);
        });
        Step("hurries the first along for gems", mLife.Buy("IGB-SP", "gem", slot: 0));
        Step("finds a key", (_, game) => game.Wallet["IGB-BCUK"] = 9);
        Step("opens the second by keys", mLife.Buy("IGB-BCUK", "custom", slot: 1));
        for (int slot = 0; slot < 2; slot++) Step("takes what is in it", Claim(slot));
        // Comes after both claims, since the win is meant to find empty slots.
        Step("wins where there is room again", (_, game) => mLife.Play(game, MatchResult.Win));
    }

    void Spend()
    {
        foreach (string item in (string[])["IGS-1-MIN-1", "IGS-1-MIN-2", "IGS-1-MIN-3", "IGPD-001", "IGH-003"]) Step($"buys {item}", mLife.Buy(item, "gold"));
        Step("finds tokens", (_, game) => game.Wallet["IGT-1"] = 500);
        foreach (string item in (string[])["IGS-1-2", "IGS-1-3"]) Step($"buys {item}", mLife.Buy(item, "gold"));
        // OFF-GOLD-RUSH is listed twice on purpose, to record what a second purchase of the same
        // offer does.
        foreach (string item in (string[])["crate_common", "OFF-10-GEM-CRATE", "IGB-RS", "OFF-GOLD-RUSH", "OFF-GOLD-RUSH", "BPP-1", "BP-PR", "BPTS-1"])
            Step($"buys {item} for gems", mLife.Buy(item, "gem"));
        var pod = new ClaimItemRequest { ItemId = "IGPD-001", Type = ClaimType.Progression };
        // The pod was bought with gold at the start of this method. The second try records what
        // happens when it has been used.
        for (int time = 1; time <= 2; time++) Step("hatches a pod", (call, game) => The<ItemDesk>().Claim(call, game, pod));
        Step("has pets to spare", (_, game) => game.Wallet["IGP-002"] = 7);
        Step("sells them", (call, game) => The<ItemDesk>().Sell(call, game, new SellItemRequest { ItemId = "IGP-002", Quantity = 7 }));
        foreach (string booster in (string[])["BP-X", "IGB-DIS", "TRP-IM"]) Step($"gets {booster}", (_, game) => mLife.Give(game, booster));
        Step("gets points of the pass", (_, game) => mLife.Give(game, Grants.kPassPoints, 100));
        Step("loses under a guard", (_, game) => mLife.Play(game, MatchResult.Loss));
        Step("takes what the pass has brought", (_, game) =>
        {
            // ToList copies the ids first, because claiming may change Held, and a list must not
            // change while it is being enumerated.
            foreach (string held in game.Held.Where(held => held.For == HeldFor.Pass).Select(held => held.Id).ToList())
                The<HeldRewards>().Claim(game, held, Now, new Grant());
        });
        Step("puts on a hat of his own", (_, game) => game.Equipped["hat"] = "IGH-003");
        // The second hat is borrowed while the first is still on, and is then bought while on
        // loan. The wait at the end shows what four days do to both.
        foreach (string hat in (string[])["IGH-005", "IGH-007"])
            Step($"borrows {hat}", (_, game) =>
            {
                The<Rentals>().Begin(game, hat, Now);
                Rentals.PutOn(game, "hat", hat);
            });
        Step("buys IGH-007", mLife.Buy("IGH-007", "gold"));
        Wait("four days later", 4);
    }

    /// <summary>Waits for the next day, and takes what it brings.</summary>
    void LiveThroughDay()
    {
        Wait("the next day", 1);
        Step("opens the calendar", (_, game) =>
        {
            // First throws if no day is open, so the wait above must come before it.
            var day = The<LoginCalendar>().Days(game, Now).First(present => present.IsAvailable);
            mLife.Answer = The<LoginCalendar>().Claim(game, day.Token, Now, new Grant());
        });
        // Takes the reward that the calendar step may just have put aside, together with those
        // held since earlier matches.
        Step("takes what a clip brings", (_, game) =>
        {
            foreach (string held in game.Held.Where(held => held.For is HeldFor.Calendar or HeldFor.MatchEnd).Select(held => held.Id).ToList())
                The<HeldRewards>().Claim(game, held, Now, new Grant());
        });
        Step("takes his daily gift", mLife.Buy("OFF-DAILY-GIFT", "custom"));
        Step("watches clips as long as they pay", (_, game) =>
        {
            // Each reward is claimed before the next is requested, and the loop ends when
            // HoldForAd returns null. It therefore depends on a limit per kind.
            foreach (string kind in (string[])["free_coin", "free_ad_crate"])
                while (The<HeldRewards>().HoldForAd(game, kind, Now) is { } ad) The<HeldRewards>().Claim(game, ad.EscrowId, Now, new Grant());
        });
        Step("takes what tasks pay", (_, game) =>
        {
            IEnumerable<string> rewards = The<Tasks>().All(game, Api.TaskType.Alltasks, Now).Select(task => task.Reward.EscrowId);
            // The second claim must pay nothing.
            foreach (string reward in rewards.Where(Tasks.IsReward).ToList())
                for (int time = 1; time <= 2; time++) The<Tasks>().Claim(game, reward, Now, new Grant());
        });
        Step("looks at his missions", (_, game) => The<Missions>().BringUpToDate(game, ["daily-free", "daily-golden"], Now));
        Step("takes their pay", (_, game) =>
        {
            foreach (var mission in game.Missions.ToList())
            {
                // Completes the mission without any play, so that the first claim has something to
                // pay.
                mission.Value = mission.Target;
                // The second claim must pay nothing.
                for (int time = 1; time <= 2; time++) The<Missions>().Claim(game, mission.Id, Now, new Grant());
            }
        });
    }

    void Turn(SpinnerType wheel, int times)
    {
        for (int turn = 1; turn <= times; turn++)
            Step($"turns the wheel ({wheel})", (_, game) => mLife.Answer = The<Spinner>().Turn(game, wheel, asked: "", Now, new Grant()));
    }

    /// <summary>
    /// Returns a deed that reads the slot's crate only when the step runs, so it names what is in
    /// the slot at that moment.
    /// </summary>
    Action<PlayerCall, GameRecord> Claim(int slot) => (call, game) => The<ItemDesk>().Claim(call, game, new ClaimItemRequest
    {
        ItemId = game.Slots[slot].Crate,
        Type = ClaimType.Battlecase,
        Context = { ["slotIndex"] = new Value { IntValue = slot } },
    });

    /// <summary>
    /// Read afresh at each use, so steps after a wait see the moved clock.
    /// </summary>
    long Now => mLife.Now;

    T The<T>() where T : notnull => mLife.The<T>();

    /// <summary>
    /// Notes a step that does nothing, so changes caused by time alone are recorded under the wait
    /// and not under the next deed.
    /// </summary>
    void Wait(string step, int days)
    {
        mLife.Wait(days);
        Step(step, (_, _) => { });
    }

    /// <summary>Runs a step, and records what it has changed.</summary>
    void Step(string step, Action<PlayerCall, GameRecord> deed)
    {
        // The deed must finish before the note, which describes the account as the step has left
        // it.
        mLife.Do(deed);
        mJournal.Note(step);
    }
}

using Api;
using Google.Protobuf;
using Protocol;
using GameMode = Protocol.Rooms.GameMode;
using MatchStats = Protocol.Rooms.MatchStats;

namespace Server;

/// <summary>Records the players' matches and pays the rewards for them: once for each match, and only for what its room reports.</summary>
public sealed class Matches(
    MatchEarnings earnings, Grants grants, Catalogue catalogue, Crates crates, League league, Boards boards, Events events, AdRules ads, Deeds deeds)
{
    /// <summary>Key under which a client names the room's match when it reports the start.</summary>
    public const string kRoomMatch = "mid";

    public const string kLostInARow = "lostRow";

    /// <summary>Name of the statistic that counts the matches of one mode.</summary>
    public static string PlayedOf(GameMode mode) => $"{PlayerStatistics.MATCHES}.{(int)mode}";

    /// <summary>Name of the statistic that counts how often one of the games of party matches was played.</summary>
    public static string PlayedOf(string game) => $"{PlayerStatistics.MATCHES}.{game}";

    const string kDoubling = "double_gameend";

    /// <summary>Category of the reply for the prize of an event, which clients don't add to the pay for the match.</summary>
    const string kEventPrize = "sp";
    const int kMatchesKept = 12;

    /// <summary>Finds a player's match, or begins it if neither the room nor the client has done so yet.</summary>
    public static PlayedMatch FindOrBegin(GameRecord game, string roomMatchId, string eventId, long now)
    {
        if (game.Matches.Find(match => match.RoomMatchId == roomMatchId) is { } known)
            return known;
        var match = new PlayedMatch
        {
            Id = Secrets.NewId(),
            RoomMatchId = roomMatchId,
            EventId = eventId,
            Token = Secrets.NewId(),
            StartedAt = now,
        };
        game.Matches.Add(match);
        if (game.Matches.Count > kMatchesKept)
            game.Matches.RemoveAt(0);
        return match;
    }

    /// <summary>
    /// Called when the player's match begins. Takes the event's fee, once per match, and notes which bots are in the match. Returns false if the player can
    /// no longer pay the fee.
    /// </summary>
    public bool Enter(GameRecord game, MatchStart start, long now)
    {
        var match = FindOrBegin(game, start.RoomMatchId, start.EventId, now);
        game.Met = [.. start.BotIds];
        if (match.IsEntered)
            return true;
        var fee = events.Find(start.EventId)?.Fee;
        if (fee is not null && !TryTakeFee(game, match, new Goods(fee.Currency, (int)fee.Amount)))
            return false;
        match.IsEntered = true;
        // The client may have named the match long before.
        match.StartedAt = now;
        return true;
    }

    static bool TryTakeFee(GameRecord game, PlayedMatch match, Goods fee)
    {
        if (game.Coins(fee.Id) < fee.Quantity)
            return false;
        game.Add(fee.Id, -fee.Quantity);
        // If the report of the start was delayed, as by a full disk, the match may already have ended. Then the fee is spent.
        if (match.Answer is null)
            match.Stake = fee;
        return true;
    }

    /// <summary>Ends all matches that still ran when the server stopped, since no room outlives it. Called when the server starts.</summary>
    /// <returns>Always true, since work for the store needs a result.</returns>
    public bool BreakOff(StoreTransaction store, long now)
    {
        const string kOpen = $"""
            SELECT DISTINCT accounts.id FROM accounts, json_each({StoreTransaction.kData}, '$.Game.Matches') WHERE json_extract(value, '$.Answer') IS NULL
            """;
        foreach (var account in store.Query(kOpen, row => row.GetString(0)).Select(store.Find).OfType<Account>())
            BreakOff(account.Game!, now);
        return true;
    }

    /// <summary>
    /// Ends the player's unfinished matches and refunds their fees. If the player was already eliminated from a match, they also get what they have earned
    /// in it.
    /// </summary>
    public void BreakOff(GameRecord game, long now)
    {
        foreach (var match in game.Matches.FindAll(match => match.Answer is null))
        {
            Refund(game, match);
            if (match.Due is { } outcome)
                End(game, outcome, now);
            else
                match.Answer = new EndMatchReply().ToByteArray();
        }
    }

    /// <summary>Notes the result of a player who was eliminated from a match that goes on.</summary>
    public static void NoteElimination(GameRecord game, MatchOutcome outcome, long now)
    {
        var match = FindOrBegin(game, outcome.RoomMatchId, outcome.EventId, now);
        if (match.Answer is null)
            match.Due = outcome;
    }

    static void Refund(GameRecord game, PlayedMatch match)
    {
        if (match.Stake is { } fee)
            game.Add(fee.Id, fee.Quantity);
        match.Stake = null;
    }

    public void End(GameRecord game, MatchOutcome outcome, long now)
    {
        var match = FindOrBegin(game, outcome.RoomMatchId, outcome.EventId, now);
        if (match.Answer is not null)
            return;
        match.Due = null;
        // A match that was too short costs nothing and counts for nothing, except for players who left it.
        if (!outcome.Quit && earnings.IsTooShort(outcome))
        {
            Refund(game, match);
            match.Answer = new EndMatchReply().ToByteArray();
            return;
        }
        match.Stake = null;
        var unlockedBefore = game.Unlocked.Count;
        var reply = new EndMatchReply();
        // Comes before the pay, which is higher for the player's first matches and expects this one to be counted.
        Count(game, outcome);
        if (HasWon(outcome))
            UnlockEarnedItems(game);
        foreach (var (category, goods) in earnings.Of(game, outcome))
            reply.Earnings[category] = new RewardList { Rewards = { grants.Give(game, goods, now).Shown } };
        var trophies = PayTrophies(game, outcome, reply, now);
        deeds.CountMatch(game, outcome, trophies, now);
        // Before the event's prize is added to the reply, since that isn't doubled.
        OfferDoubling(game, reply, now);
        PayEvent(game, outcome, match.StartedAt, reply, now);
        GiveCrate(game, outcome, reply);
        reply.Unlocked.Add(game.Unlocked.Skip(unlockedBefore));
        match.Answer = reply.ToByteArray();
    }

    static bool HasWon(MatchOutcome outcome) => outcome is { Result: MatchResult.Win, Quit: false };

    void Count(GameRecord game, MatchOutcome outcome)
    {
        game.Count(PlayerStatistics.MATCHES);
        game.Count(PlayedOf((GameMode)outcome.Mode));
        foreach (var part in outcome.Games)
            game.Count(PlayedOf(part));
        var isPrivate = outcome.Statistics.TryGetValue(MatchStats.IS_PUBLIC, out var isPublic) && isPublic == 0;
        if (isPrivate)
            game.Count(PlayerStatistics.PRIVATE_MATCHES);
        game.Count(PlayerStatistics.KILLS, outcome.Statistics.GetValueOrDefault(MatchStats.KILLS));
        game.Count(PlayerStatistics.DEATHS, outcome.Statistics.GetValueOrDefault(MatchStats.DEATHS));
        game.Count(PlayerStatistics.BRAINS, earnings.Brains(outcome));
        // After several lost matches in a row, shooter rooms choose easier bots as opponents.
        game.Statistics[kLostInARow] = outcome.Result == MatchResult.Loss ? game.Statistic(kLostInARow) + 1 : 0;
        if (!HasWon(outcome))
            return;
        game.Count(PlayerStatistics.WINS);
        if (outcome.Mode == (int)GameMode.SQUID_ROYALE)
            game.Count(PlayerStatistics.PLAYGROUND_WINS);
    }

    /// <summary>Unlocks the items whose conditions the player's statistics now fulfil.</summary>
    void UnlockEarnedItems(GameRecord game)
    {
        foreach (var item in catalogue.EarnedByDeeds.Where(HasEarned))
            GameRecord.AddOnce(game.Unlocked, item.Id);

        // Conditions without a key ask for the level of a hero. They are checked when the item is bought.
        bool HasEarned(Item item) => item.Conditions.All(condition => condition.Key is null || game.Statistic(condition.Key) >= condition.Value);
    }

    /// <returns>The number of trophies that the player has won or, if negative, lost.</returns>
    int PayTrophies(GameRecord game, MatchOutcome outcome, EndMatchReply reply, long now)
    {
        var change = earnings.Trophies(game, outcome);
        // The reply names this category even if it stays empty.
        var win = GetOrAddCategory(reply, "win");
        if (change == 0)
            return 0;
        league.AddTrophies(game, change);
        boards.Count(game, won: Math.Max(0, change), now);
        // Some parts of the client read one name, some the other.
        win.Add(new Reward { ItemId = "trp", Quantity = change });
        win.Add(new Reward { ItemId = PlayerStatistics.TROPHIES, Quantity = change });
        return change;
    }

    /// <summary>
    /// Counts the match for its event, and pays the prize for the first win in a run. The match belongs to the run in which it began, even if that
    /// has ended since. A match that began between two runs belongs to the run that was shown then.
    /// </summary>
    void PayEvent(GameRecord game, MatchOutcome outcome, long startedAt, EndMatchReply reply, long now)
    {
        if (outcome.Quit || events.Find(outcome.EventId) is not { } entry)
            return;
        var run = events.Shown(entry, startedAt);
        boards.Count(game, entry, run, outcome.Result);
        var name = Events.NameOf(entry.Id, run);
        if (outcome.Result != MatchResult.Win || entry.Prizes.Count == 0 || game.EventsWon.Contains(name))
            return;
        RememberWin(game, entry.Id, name);
        var prizes = entry.Prizes.Select(prize => new Goods(prize.Currency, (int)prize.Amount));
        var grant = grants.Give(game, prizes, now);
        GetOrAddCategory(reply, kEventPrize).Add(grant.Shown);
    }

    /// <summary>Remembers that the player has won a run of an event. Of each event, only the last two wins are kept.</summary>
    /// <param name="run">Name of the run, in the form "event#run".</param>
    static void RememberWin(GameRecord game, string eventId, string run)
    {
        var earlierWins = game.EventsWon.FindAll(won => won.Split('#')[0] == eventId);
        // The previous win is kept, too: if the computer's date was ahead and is corrected, the previous run continues, and mustn't pay its prize again.
        if (earlierWins.Count > 1)
        {
            var oldest = earlierWins[0];
            game.EventsWon.Remove(oldest);
        }
        game.EventsWon.Add(run);
    }

    void GiveCrate(GameRecord game, MatchOutcome outcome, EndMatchReply reply)
    {
        if (!earnings.BringsCrate(game, outcome))
        {
            // The results show which crate a win would have brought.
            reply.MissedRewards.Add(new Reward { ItemId = crates.Next(game), Quantity = 1 });
            return;
        }
        var (slot, crate) = crates.Win(game);
        // Without a free slot, the player misses the crate.
        if (slot is null)
            reply.MissedRewards.Add(new Reward { ItemId = crate, Quantity = 1 });
        else
            reply.Rewards.Add(new Reward { ItemId = crate, Quantity = 1, DataAsJson = Json.Write(new Dictionary<string, object> { ["slotIndex"] = slot }) });
    }

    /// <summary>Offers to pay the gold of a match once more for a video ad, in place of any earlier offer. The prize of an event isn't doubled.</summary>
    void OfferDoubling(GameRecord game, EndMatchReply reply, long now)
    {
        var rewards = reply.Earnings.Values.SelectMany(list => list.Rewards).Where(reward => earnings.CanBeDoubled(reward.ItemId));
        var goods = rewards.GroupBy(reward => reward.ItemId).Select(same => new Goods(same.Key, same.Sum(reward => reward.Quantity))).ToList();
        if (goods.Count == 0 || DailyCounts.Of(game, now)[kDoubling] >= ads.PerDay[kDoubling])
            return;
        game.Held.RemoveAll(held => held.For == HeldFor.MatchEnd);
        var doubling = new HeldReward
        {
            Id = Secrets.NewId(),
            For = HeldFor.MatchEnd,
            Subject = kDoubling,
            Goods = goods,
            Expires = now + ads.ExpireAfter,
        };
        game.Held.Add(doubling);
        reply.EscrowId = doubling.Id;
    }

    static Google.Protobuf.Collections.RepeatedField<Reward> GetOrAddCategory(EndMatchReply reply, string name)
    {
        if (!reply.Earnings.TryGetValue(name, out var list))
        {
            list = new RewardList();
            reply.Earnings[name] = list;
        }
        return list.Rewards;
    }
}

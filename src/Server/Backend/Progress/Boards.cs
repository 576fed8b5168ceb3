using Api;
using Protocol;

namespace Server;

/// <summary>Ranks players and bots on leaderboards: by all their trophies, by those won in a week or season, and by their results in an event.</summary>
public sealed class Boards(LeagueRules rules, Seasons seasons, Events events, BotAccounts bots)
{
    const int kPageSize = 100;

    /// <summary>When a leaderboard starts anew, each bot at once gets the score of this many days. So the leaderboard is never empty.</summary>
    const double kDaysAhead = 0.3;

    /// <summary>Further days by which bots are ahead in a week or season, so that even the first player who wins trophies has somebody to overtake.</summary>
    const double kSeasonDaysAhead = 2;

    /// <summary>What the laziest bot wins in a season, as a share of the average.</summary>
    const double kLeastEagerness = 0.5;

    public Board? Find(string id, long now)
    {
        if (rules.Boards.FirstOrDefault(board => board.Id == id) is not { } board)
            return events.RunOf(id, now) is { } found ? new Board(found.Event.Id, found.Run, IsOfEvent: true) : null;
        if (board.PreviousOf is { } other)
            return Of(rules.Boards.First(known => known.Id == other), now, roundsAgo: 1);
        return Of(board, now, roundsAgo: 0);
    }

    /// <summary>Adds trophies to the player's scores on the leaderboards of the week and of the season.</summary>
    public void Count(GameRecord game, int won, long now)
    {
        foreach (var board in rules.Boards.Where(board => board.Resets > 0))
            Count(game, Of(board, now, roundsAgo: 0), won);
    }

    public void Count(GameRecord game, GameEvent entry, Season run, MatchResult result)
    {
        if (entry.IsTimed)
            Count(game, new Board(entry.Id, run, IsOfEvent: true), events.Rules.Points[result.ToString().ToLowerInvariant()]);
    }

    public LeaderboardReply Page(PlayerCall call, Board board, int page, int size)
    {
        size = size is > 0 and <= kPageSize ? size : kPageSize;
        var entriesBefore = (Math.Max(1, page) - 1L) * size;
        var (self, toMerge) = EntriesToMerge(call, board);
        return new LeaderboardReply
        {
            Self = Describe(call, self, RankOf(call, board, self, toMerge)),
            Standings = { Rows(call, board, self, toMerge, entriesBefore, size) },
            EndTime = board.Season.End,
        };
    }

    /// <summary>The player's entry, with up to `before` entries before it and up to `after` entries after it.</summary>
    public StandingReply Around(PlayerCall call, Board board, int before, int after)
    {
        before = Math.Clamp(before, 0, kPageSize);
        after = Math.Clamp(after, 0, kPageSize);
        var (self, toMerge) = EntriesToMerge(call, board);
        var place = RankOf(call, board, self, toMerge);
        var entriesBefore = Math.Max(0, place - 1 - before);
        var lastPlace = place + after;
        return new StandingReply { Standings = { Rows(call, board, self, toMerge, entriesBefore, count: lastPlace - entriesBefore) } };
    }

    /// <summary>The player or bot with the highest score; null if nobody has scored.</summary>
    public ISeenAccount? Leader(PlayerCall call, Board board)
    {
        var botsAndCaller = bots.All.Append(call.Account).Select(account => new Standing(account.Id, ScoreOf(account, board, call.Now)));
        var bestStored = Standings.Range(call.Store, board.Name, board.Season.Number, leftOut: call.Account.Id, skip: 0, count: 1);
        var best = Sorted(botsAndCaller.Concat(bestStored)).First();
        return best.Score == 0 ? null : Find(call, best.Player);
    }

    /// <summary>
    /// Entries that are merged with those in the table of standings: all bots, which aren't in it, and the caller, whose score may have changed in
    /// this very call.
    /// </summary>
    (Standing Self, List<Standing> ToMerge) EntriesToMerge(PlayerCall call, Board board)
    {
        var self = new Standing(call.Account.Id, ScoreOf(call.Account, board, call.Now));
        var scoresOfBots = bots.All.Select(bot => new Standing(bot.Id, ScoreOf(bot, board, call.Now)));
        return (self, Sorted(scoresOfBots.Append(self)).ToList());
    }

    static int RankOf(PlayerCall call, Board board, Standing self, List<Standing> toMerge) =>
        toMerge.IndexOf(self) + Standings.CountBefore(call.Store, board.Name, board.Season.Number, self) + 1;

    /// <summary>A page of the leaderboard, with `count` entries after the first `entriesBefore`.</summary>
    IEnumerable<LeaderboardEntry> Rows(PlayerCall call, Board board, Standing self, List<Standing> toMerge, long entriesBefore, int count)
    {
        // Even if all of `toMerge` ranks before the page, the other entries before it are stored ones. So this many stored entries are certainly before the
        // page, and needn't be read.
        var unread = Math.Max(0, entriesBefore - toMerge.Count);
        var readBeforePage = (int)(entriesBefore - unread);
        var stored = Standings.Range(call.Store, board.Name, board.Season.Number, leftOut: self.Player, skip: unread, count: readBeforePage + count);
        var page = Sorted(toMerge.Concat(stored)).Skip(readBeforePage).Take(count);
        return page
            .Select((standing, index) => (Standing: standing, Place: entriesBefore + index + 1))
            .Where(entry => Find(call, entry.Standing.Player) is not null)
            .Select(entry => Describe(call, entry.Standing, (int)entry.Place));
    }

    /// <summary>Sorts entries by rank. Among equal scores, the id decides.</summary>
    static IEnumerable<Standing> Sorted(IEnumerable<Standing> standings) =>
        standings.OrderByDescending(standing => standing.Score).ThenBy(standing => standing.Player, StringComparer.Ordinal);

    Board Of(BoardRules board, long now, int roundsAgo)
    {
        // The leaderboard of all trophies never starts anew, so it has no season.
        if (board.Resets == 0)
            return new Board(Standings.kTrophies, Season: default, IsOfEvent: false);
        var present = seasons.At(now, board.Resets);
        return new Board(board.Id, seasons.Numbered(present.Number - roundsAgo, board.Resets), IsOfEvent: false);
    }

    int ScoreOf(Account account, Board board, long now)
    {
        if (board.Name == Standings.kTrophies)
            return account.Game!.Statistic(PlayerStatistics.TROPHIES);
        if (BotAccounts.IsBot(account.Id))
            return ScoreOfBot(account, board, now);
        if (account.Game is null || !account.Game.TrophiesWon.TryGetValue(board.Name, out var won))
            return 0;
        // Scores are kept for the latest round, the one before and, in case the date was wrong, an earlier one.
        var season = board.Season.Number;
        if (won.Season == season)
            return won.Now;
        if (won.Season == season + 1)
            return won.Before;
        return won.Earlier?.Season == season ? won.Earlier.Now : 0;
    }

    /// <summary>
    /// The score of a bot, which grows with time. In a week or season it grows by a share of the bot's trophies. In an event most bots get few points and
    /// some get many, so that players often find somebody just ahead of them.
    /// </summary>
    int ScoreOfBot(Account bot, Board board, long now)
    {
        var days = (Math.Min(now, board.Season.End) - board.Season.Start) / (double)Seasons.kDay + kDaysAhead;
        var eagerness = EagernessOf(bot.Id, board);
        if (!board.IsOfEvent)
        {
            var wonADay = bot.Game!.Statistic(PlayerStatistics.TROPHIES) * rules.PeopleWinADay;
            return (int)(wonADay * (days + kSeasonDaysAhead) * (kLeastEagerness + eagerness));
        }
        double fewestADay = events.Rules.PeoplesPoints[0];
        double mostADay = events.Rules.PeoplesPoints[1];
        double pointsADay = fewestADay * Math.Pow(mostADay / fewestADay, eagerness);
        return (int)(pointsADay * days);
    }

    /// <summary>How eagerly a bot plays in this round, from 0 to 1. It is calculated from a hash, so that it stays the same for the whole round.</summary>
    static double EagernessOf(string bot, Board board)
    {
        const uint kHashPrime = 16777619;
        var hash = (board.Name + bot).Aggregate((uint)board.Season.Number, (sum, letter) => (sum ^ letter) * kHashPrime);
        return (hash ^ (hash >> 15)) % 1000 / 1000.0;
    }

    static void Count(GameRecord game, Board board, int won)
    {
        var season = board.Season.Number;
        var known = game.TrophiesWon.GetValueOrDefault(board.Name);
        // A match counts for the run of an event in which it began. By its end, the player may already have scored in the next run.
        if (known is not null && known.Season == season + 1)
        {
            known.Before += won;
            return;
        }
        if (known is null || known.Season != season)
        {
            known = Begin(season, known);
            game.TrophiesWon[board.Name] = known;
        }
        known.Now += won;
    }

    /// <summary>Begins a round or, if a wrong date had interrupted the round, continues it and adds what was won under the wrong date.</summary>
    static TrophiesWon Begin(int season, TrophiesWon? last)
    {
        if (last is null)
            return new TrophiesWon { Season = season };
        if (last.Earlier is { } interrupted && interrupted.Season == season)
        {
            interrupted.Now += last.Now;
            return interrupted;
        }
        // Only one earlier round is kept.
        last.Earlier = null;
        var isNextRound = last.Season == season - 1;
        return new TrophiesWon { Season = season, Before = isNextRound ? last.Now : 0, Earlier = last };
    }

    ISeenAccount? Find(PlayerCall call, string player)
    {
        var account = bots.Find(player) ?? call.Store.Read(player);
        return account?.Game is null ? null : account;
    }

    LeaderboardEntry Describe(PlayerCall call, Standing standing, int place)
    {
        var account = Find(call, standing.Player)!;
        var played = account.Game!.Statistic(PlayerStatistics.MATCHES);
        var winRate = played > 0 ? account.Game.Statistic(PlayerStatistics.WINS) / (double)played : 0;
        return new LeaderboardEntry
        {
            Player = PlayerMessages.Reference(account),
            Position = place,
            Properties =
            {
                ["sc"] = new Value { IntValue = standing.Score },
                ["wnr"] = new Value { DoubleValue = winRate },
            },
        };
    }
}

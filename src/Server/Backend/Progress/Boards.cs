using Api;

namespace Server;

/// <summary>Ranks players, and the game's own people among them.</summary>
public sealed class Boards(LeagueRules rules, Seasons seasons, People people)
{
    const int kMostRanked = 1000;
    const int kPageSize = 100;

    public BoardRules? Find(string id) => rules.Boards.FirstOrDefault(board => board.Id == id);

    /// <summary>Boards that reset count the trophies won since.</summary>
    public void Count(GameRecord game, int won, long now)
    {
        foreach (var board in rules.Boards.Where(board => board.Resets > 0))
            WonOn(game, board, now).Now += won;
    }

    public LeaderboardReply Page(PlayerCall call, BoardRules board, int page, int size)
    {
        size = size is > 0 and <= kPageSize ? size : kPageSize;
        var accounts = call.Store.Query("SELECT id FROM accounts ORDER BY trophies DESC, id LIMIT $1", row => row.GetString(0), kMostRanked)
            .Select(id => call.Store.Find(id)!).Where(account => account.Game is not null);
        var ranked = accounts.Append(call.Account).DistinctBy(account => account.Id).Concat(people.All)
            .Select(account => (Account: account, Score: ScoreOf(account, board, call.Now)))
            .OrderByDescending(entry => entry.Score).ThenBy(entry => entry.Account.Id, StringComparer.Ordinal)
            .Select((entry, i) => (entry.Account, entry.Score, Place: i + 1)).ToList();
        var self = ranked.Find(entry => entry.Account.Id == call.Account.Id);
        return new LeaderboardReply
        {
            Self = Describe(self.Account, self.Score, self.Place),
            Standings = { ranked.Skip((Math.Max(1, page) - 1) * size).Take(size).Select(entry => Describe(entry.Account, entry.Score, entry.Place)) },
            EndTime = board.Resets > 0 ? seasons.At(call.Now, board.Resets).End : 0,
        };
    }

    int ScoreOf(Account account, BoardRules board, long now)
    {
        if (board is { Resets: 0, PreviousOf: null })
            return account.Game!.Statistic(League.kTrophies);
        var counted = board.PreviousOf is { } other ? Find(other)! : board;
        if (People.IsOne(account.Id))
            return ScoreOfPerson(account, counted, isPrevious: board.PreviousOf is not null, now);
        var won = WonOn(account.Game!, counted, now);
        return board.PreviousOf is null ? won.Now : won.Before;
    }

    /// <summary>The people win a share of their trophies each day, some more, some less.</summary>
    int ScoreOfPerson(Account person, BoardRules board, bool isPrevious, long now)
    {
        var season = seasons.At(now, board.Resets);
        var days = (isPrevious ? board.Resets : now - season.Start) / (double)Seasons.kDay;
        var zeal = 0.5 + (person.Id.Sum(letter => letter) * 37 + season.Number * 13) % 100 / 100.0;
        return (int)(person.Game!.Statistic(League.kTrophies) * rules.PeopleWinADay * days * zeal);
    }

    TrophiesWon WonOn(GameRecord game, BoardRules board, long now)
    {
        var season = seasons.At(now, board.Resets).Number;
        if (!game.TrophiesWon.TryGetValue(board.Id, out var won) || won.Season < season)
            game.TrophiesWon[board.Id] = won = new TrophiesWon { Season = season, Before = won?.Season == season - 1 ? won.Now : 0 };
        return won;
    }

    static LeaderboardEntry Describe(Account account, int score, int place) => new()
    {
        Player = PlayerMessages.Reference(account),
        Position = place,
        Properties =
        {
            ["sc"] = new Value { IntValue = score },
            ["wnr"] = new Value { DoubleValue = account.Game!.Statistic("gms") is > 0 and var games ? account.Game.Statistic("win") / (double)games : 0 },
        },
    };
}

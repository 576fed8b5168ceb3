using Api;

namespace Server;

/// <summary>Ranks players, and the game's own people among them.</summary>
public sealed class Boards(LeagueRules rules, Seasons seasons, People people)
{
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
        var first = (Math.Max(1, page) - 1L) * size;
        var counted = board.PreviousOf is { } other ? Find(other)! : board;
        var season = counted.Resets == 0 ? 0 : seasons.At(call.Now, counted.Resets).Number - (board.PreviousOf is null ? 0 : 1);
        var name = counted.Resets == 0 ? Standings.kTrophies : counted.Id;
        var self = new Standing(call.Account.Id, ScoreOf(call.Account, board, call.Now));
        // The game's people are not in the table, and the caller may have changed in this very call: these few are put between the others.
        var few = people.All.Select(person => new Standing(person.Id, ScoreOf(person, board, call.Now))).Append(self)
            .OrderByDescending(standing => standing.Score).ThenBy(standing => standing.Player, StringComparer.Ordinal).ToList();
        var skipped = Math.Max(0, first - few.Count);
        var others = Standings.Range(call.Store, name, season, self.Player, skipped, size + few.Count);
        return new LeaderboardReply
        {
            Self = Describe(call, self, few.IndexOf(self) + Standings.CountBefore(call.Store, name, season, self) + 1),
            Standings =
            {
                Merge(few, others, skipped).Where(entry => entry.Place > first).Take(size).Select(entry => Describe(call, entry.Standing, (int)entry.Place)),
            },
            EndTime = board.Resets > 0 ? seasons.At(call.Now, board.Resets).End : 0,
        };
    }

    /// <summary>
    /// Both lists are sorted, and the others begin after so many that were skipped: whoever of the few stands before them is not on this page.
    /// </summary>
    static IEnumerable<(Standing Standing, long Place)> Merge(List<Standing> few, List<Standing> others, long skipped)
    {
        if (skipped > 0 && others.Count == 0)
            yield break;
        var next = skipped == 0 ? 0 : few.TakeWhile(standing => standing.IsBefore(others[0])).Count();
        for (var i = 0; i < others.Count; i++)
        {
            for (; next < few.Count && few[next].IsBefore(others[i]); next++)
                yield return (few[next], skipped + i + next + 1);
            yield return (others[i], skipped + i + next + 1);
        }
        for (; next < few.Count; next++)
            yield return (few[next], skipped + others.Count + next + 1);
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

    LeaderboardEntry Describe(PlayerCall call, Standing standing, int place)
    {
        var account = people.Find(standing.Player) ?? call.Store.Read(standing.Player)!;
        return new LeaderboardEntry
        {
            Player = PlayerMessages.Reference(account),
            Position = place,
            Properties =
            {
                ["sc"] = new Value { IntValue = standing.Score },
                ["wnr"] = new Value { DoubleValue = account.Game!.Statistic("gms") is > 0 and var games ? account.Game.Statistic("win") / (double)games : 0 },
            },
        };
    }
}

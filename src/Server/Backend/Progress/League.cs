using System.Globalization;
using Protocol;

namespace Server;

/// <summary>Trophies and the road along which they lead.</summary>
public sealed class League(LeagueRules rules, Seasons seasons)
{
    public const string kTrophies = PlayerStatistics.TROPHIES;

    const int kCutsRemembered = 3;

    public LeagueRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdAt(long now) => Rules.Id.Replace("{n}", Season(now).Number.ToString(CultureInfo.InvariantCulture));

    public void AddTrophies(GameRecord game, int change)
    {
        game.Statistics[kTrophies] = Math.Max(0, game.Statistic(kTrophies) + change);
        Follow(game);
    }

    /// <summary>Keeps place and rewards in step with the trophies; a step pays once, however often it is reached.</summary>
    public void Follow(GameRecord game)
    {
        var level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Statistic(kTrophies));
        game.Statistics[PlayerStatistics.DIVISION] = level.Lv;
        game.Statistics[PlayerStatistics.DIVISION_BEGINS] = level.Sp;
        game.Statistics[PlayerStatistics.DIVISION_ENDS] = level.Ep;
        game.Statistics[PlayerStatistics.LEAGUE] = Rules.LeagueOfDivision[level.Lv];
        while (game.LeagueLevelsPaid <= level.Lv)
        {
            var reached = Rules.Levels.Lvls[game.LeagueLevelsPaid++];
            game.Held.Add(new HeldReward { Id = Secrets.NewPlayerId(), For = HeldFor.League, Level = reached.Lv, Goods = [.. reached.Rwd["0"]] });
        }
    }

    /// <summary>
    /// A new season brings those who are far ahead closer to the others. As long as the date says that it is still to come, they have all again.
    /// </summary>
    public void BeginSeason(GameRecord game, long now)
    {
        var season = Season(now).Number;
        foreach (var cut in game.EarlierLeagueCuts.Where(cut => cut.IsGivenBack != season < cut.Season))
        {
            cut.IsGivenBack = !cut.IsGivenBack;
            Take(game, cut.IsGivenBack ? -cut.Took : cut.Took, now);
        }
        var isBefore = season < game.LeagueSeason;
        if (isBefore != game.IsBeforeLeagueSeason && season <= game.LeagueSeason)
            Take(game, isBefore ? -game.LeagueTook : game.LeagueTook, now);
        var hasTaken = game.LeagueTook > 0 && !game.IsBeforeLeagueSeason;
        game.IsBeforeLeagueSeason = isBefore;
        if (game.LeagueSeason >= season)
            return;
        if (hasTaken)
            game.EarlierLeagueCuts.Add(new LeagueCut { Season = game.LeagueSeason, Took = game.LeagueTook });
        if (game.EarlierLeagueCuts.Count > kCutsRemembered)
            game.EarlierLeagueCuts.RemoveAt(0);
        var above = game.LeagueSeason > 0 ? Math.Max(0, game.Statistic(kTrophies) - Rules.SeasonEnd.Above) : 0;
        game.LeagueTook = (int)(above * (1 - Rules.SeasonEnd.Keeps));
        game.LeagueSeason = season;
        Take(game, game.LeagueTook, now);
    }

    void Take(GameRecord game, int trophies, long now)
    {
        if (trophies == 0)
            return;
        AddTrophies(game, -trophies);
        if (trophies > 0)
            game.Inbox[Rules.SeasonEnd.Letter] = new InboxEntry { SentAt = now };
        else
            game.Inbox.Remove(Rules.SeasonEnd.Letter);
    }
}

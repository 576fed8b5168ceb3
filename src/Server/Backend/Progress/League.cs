using System.Globalization;
using Protocol;

namespace Server;

/// <summary>Trophies and the road along which they lead.</summary>
public sealed class League(LeagueRules rules, Seasons seasons)
{
    public LeagueRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdAt(long now) => Rules.Id.Replace("{n}", Season(now).Number.ToString(CultureInfo.InvariantCulture));

    public void AddTrophies(GameRecord game, int change)
    {
        game.Statistics[PlayerStatistics.TROPHIES] = Math.Max(0, game.Statistic(PlayerStatistics.TROPHIES) + change);
        Follow(game);
    }

    /// <summary>Keeps place and rewards in step with the trophies; a step pays once, however often it is reached.</summary>
    public void Follow(GameRecord game)
    {
        var level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Statistic(PlayerStatistics.TROPHIES));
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

    /// <summary>A new season brings those who are far ahead closer to the others.</summary>
    public void BeginSeason(GameRecord game, long now)
    {
        var season = Season(now).Number;
        var above = Math.Max(0, game.Statistic(PlayerStatistics.TROPHIES) - Rules.SeasonEnd.Above);
        // as long as no season takes anything from him, no date that was ahead keeps the next ones off
        if (above == 0)
            game.LeagueSeason = Math.Min(game.LeagueSeason, season);
        if (game.LeagueSeason >= season)
            return;
        var cut = new LeagueCut { Before = game.LeagueSeason, Season = season, Took = (int)(above * (1 - Rules.SeasonEnd.Keeps)) };
        game.Lapsed.Add(new Lapsed { At = now, Cut = cut });
        Take(game, cut.Took, now);
        game.LeagueSeason = season;
    }

    /// <summary>Back in the season before it he has all again. A date from before both tells nothing about it.</summary>
    /// <returns>Whether he has got or lost them by that.</returns>
    public bool SetRight(GameRecord game, LeagueCut cut, long now)
    {
        var season = Season(now).Number;
        var isToCome = season < cut.Season;
        if (isToCome == cut.IsGivenBack || season < Math.Min(cut.Before, game.LeagueSeason))
            return false;
        cut.IsGivenBack = isToCome;
        // another season may have begun since it was taken first
        if (!isToCome)
            cut.Before = game.LeagueSeason;
        game.LeagueSeason = isToCome ? Math.Min(game.LeagueSeason, cut.Before) : Math.Max(game.LeagueSeason, cut.Season);
        Take(game, isToCome ? -cut.Took : cut.Took, now);
        return true;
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

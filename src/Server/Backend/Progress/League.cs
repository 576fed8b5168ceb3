using System.Globalization;
using Protocol;

namespace Server;

/// <summary>Trophies, and the steps of the trophy road that they reach.</summary>
public sealed class League(LeagueRules rules, Seasons seasons)
{
    /// <summary>Key of a step's free rewards. The trophy road has no others.</summary>
    const string kFreeRewards = "0";

    public LeagueRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdAt(long now) => Rules.Id.Replace("{n}", Season(now).Number.ToString(CultureInfo.InvariantCulture));

    public void AddTrophies(GameRecord game, int change)
    {
        game.Statistics[PlayerStatistics.TROPHIES] = Math.Max(0, game.Statistic(PlayerStatistics.TROPHIES) + change);
        UpdateDivision(game);
    }

    /// <summary>
    /// Sets the player's league and division by their trophies. When they reach a step of the trophy road for the first time, its reward waits to be claimed.
    /// </summary>
    public void UpdateDivision(GameRecord game)
    {
        var level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Statistic(PlayerStatistics.TROPHIES));
        game.Statistics[PlayerStatistics.DIVISION] = level.Lv;
        game.Statistics[PlayerStatistics.DIVISION_BEGINS] = level.Sp;
        game.Statistics[PlayerStatistics.DIVISION_ENDS] = level.Ep;
        game.Statistics[PlayerStatistics.LEAGUE] = Rules.LeagueOfDivision[level.Lv];
        while (game.LeagueLevelsPaid <= level.Lv)
        {
            // The list begins with level 0.
            var reached = Rules.Levels.Lvls[game.LeagueLevelsPaid];
            game.LeagueLevelsPaid++;
            game.Held.Add(new HeldReward { Id = Secrets.NewId(), For = HeldFor.League, Level = reached.Lv, Goods = [.. reached.Rwd[kFreeRewards]] });
        }
    }

    /// <summary>Moves the player to the present season if it is a new one. Players with many trophies then lose some of them.</summary>
    public void BeginSeason(GameRecord game, long now)
    {
        var season = Season(now).Number;
        var excessTrophies = Math.Max(0, game.Statistic(PlayerStatistics.TROPHIES) - Rules.SeasonEnd.Above);
        if (game.LeagueSeason >= season)
        {
            // A wrong date may have moved the player to a season that hasn't begun yet, and they would now skip those before it. Players without trophies to
            // lose simply return to the present season. For others, CorrectCut does it, since it also gives back what the later season took.
            if (excessTrophies == 0)
                game.LeagueSeason = season;
            return;
        }
        var cut = new LeagueCut { Before = game.LeagueSeason, Season = season, Took = (int)(excessTrophies * (1 - Rules.SeasonEnd.Keeps)) };
        // Stored even if no trophies were taken, since CorrectCut also brings back the earlier season.
        game.Lapsed.Add(new Lapsed { At = now, Cut = cut });
        TakeTrophies(game, cut.Took, now);
        game.LeagueSeason = season;
    }

    /// <summary>
    /// Corrects a loss of trophies after the date was changed. If the season that took the trophies hasn't begun by the new date, the player gets them back.
    /// Once it has begun, they are taken again. Nothing changes while the date is even before the season in which the player was until the loss.
    /// </summary>
    /// <returns>Whether anything was corrected.</returns>
    public bool CorrectCut(GameRecord game, LeagueCut cut, long now)
    {
        var season = Season(now).Number;
        // If an earlier loss has just been corrected, the player is already back in an earlier season.
        var seasonBeforeCut = Math.Min(cut.Before, game.LeagueSeason);
        if (season < seasonBeforeCut)
            return false;
        var areTaken = !cut.IsGivenBack;
        var shouldBeTaken = season >= cut.Season;
        if (areTaken == shouldBeTaken)
            return false;
        if (shouldBeTaken)
            RepeatCut(game, cut, now);
        else
            UndoCut(game, cut, seasonBeforeCut);
        return true;
    }

    void UndoCut(GameRecord game, LeagueCut cut, int seasonBeforeCut)
    {
        cut.IsGivenBack = true;
        game.LeagueSeason = seasonBeforeCut;
        GiveTrophiesBack(game, cut.Took);
    }

    void RepeatCut(GameRecord game, LeagueCut cut, long now)
    {
        cut.IsGivenBack = false;
        // Another season may have begun since the trophies were first taken.
        cut.Before = game.LeagueSeason;
        game.LeagueSeason = Math.Max(game.LeagueSeason, cut.Season);
        TakeTrophies(game, cut.Took, now);
    }

    /// <summary>Takes trophies from the player and puts a message about it into their inbox.</summary>
    void TakeTrophies(GameRecord game, int trophies, long now)
    {
        if (trophies == 0)
            return;
        AddTrophies(game, -trophies);
        game.Inbox[Rules.SeasonEnd.Letter] = new InboxEntry { SentAt = now };
    }

    /// <summary>Gives back trophies that a season has taken from the player, and removes the message about it.</summary>
    void GiveTrophiesBack(GameRecord game, int trophies)
    {
        if (trophies == 0)
            return;
        AddTrophies(game, trophies);
        game.Inbox.Remove(Rules.SeasonEnd.Letter);
    }
}

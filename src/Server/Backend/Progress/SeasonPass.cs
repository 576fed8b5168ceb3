using System.Globalization;

namespace Server;

/// <summary>The season pass: points lift its level, levels set rewards aside, golden ones for those who bought the golden side.</summary>
public sealed class SeasonPass(PassRules rules, Seasons seasons)
{
    public PassRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdOf(int season) => Rules.Id.Replace("{n}", season.ToString(CultureInfo.InvariantCulture));

    /// <summary>All seasons share their levels.</summary>
    public bool IsId(string id) => id.StartsWith(Rules.Id.Replace("{n}", ""), StringComparison.Ordinal);

    public string TagOf(PassStage stage, Season season) => stage.Tg.Replace("{n}", season.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>The player's progress in the pass that runs now.</summary>
    public PassProgress Progress(GameRecord game, long now)
    {
        var season = Season(now).Number;
        if (game.Pass.Season > season + 1)
            BringBack(game, season);
        // A computer whose date was wrong for a while must not cost anybody the season.
        if (game.Pass.Season < season)
        {
            game.EndedPasses.Add(game.Pass);
            foreach (var mission in game.Missions)
                mission.WasGolden |= game.Pass.IsGolden;
            game.Pass = new PassProgress { Season = season };
            HoldRewards(game);
        }
        if (game.EndedPasses.Count > 0)
            game.EndedPasses.RemoveAll(ended => !game.Held.Exists(held => held.For == HeldFor.Pass && held.Subject == IdOf(ended.Season)));
        return game.Pass;
    }

    /// <summary>A date that was far ahead for a while must not hold him in its season until that comes.</summary>
    void BringBack(GameRecord game, int season)
    {
        while (game.EndedPasses.Exists(ended => ended.Season == season))
            season++;
        foreach (var reward in game.Held.Where(held => held.For == HeldFor.Pass && held.Subject == IdOf(game.Pass.Season)))
            reward.Subject = IdOf(season);
        game.Pass.Season = season;
    }

    /// <summary>The running pass or one that has ended with rewards left.</summary>
    public PassProgress? Find(GameRecord game, string id) => game.EndedPasses.Append(game.Pass).FirstOrDefault(progress => IdOf(progress.Season) == id);

    public Season SeasonOf(PassProgress progress) => seasons.Numbered(progress.Season, Rules.Lasts);

    /// <returns>What was added: more than `points` while a booster works.</returns>
    public int AddPoints(GameRecord game, int points, long now)
    {
        var progress = Progress(game, now);
        points *= game.Mods.Find(mod => mod.Item == KnownItems.DoublePoints)?.Quantity ?? 1;
        progress.Points += points;
        Climb(game);
        return points;
    }

    public void BuyGolden(GameRecord game, long now)
    {
        Progress(game, now).IsGolden = true;
        HoldRewards(game);
    }

    /// <summary>Lifts the pass by one level; false on the last one.</summary>
    public bool SkipLevel(GameRecord game, long now)
    {
        var progress = Progress(game, now);
        if (progress.Level >= Rules.Levels.Lvls.Count)
            return false;
        progress.Points = Rules.Levels.Lvls[progress.Level].Sp;
        Climb(game);
        return true;
    }

    public int LevelsLeft(GameRecord game, long now) => Rules.Levels.Lvls.Count - Progress(game, now).Level;

    public bool IsAtTop(GameRecord game, long now) => LevelsLeft(game, now) <= 0;

    void Climb(GameRecord game)
    {
        game.Pass.Level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Pass.Points).Lv;
        HoldRewards(game);
    }

    void HoldRewards(GameRecord game)
    {
        HoldRewards(game, game.Pass.Free, isGolden: false);
        if (game.Pass.IsGolden)
            HoldRewards(game, game.Pass.Golden, isGolden: true);
    }

    void HoldRewards(GameRecord game, PassTier tier, bool isGolden)
    {
        while (tier.Held < game.Pass.Level)
        {
            var level = Rules.Levels.Lvls[tier.Held++];
            game.Held.Add(new HeldReward
            {
                Id = Secrets.NewPlayerId(),
                For = HeldFor.Pass,
                Level = level.Lv,
                IsGolden = isGolden,
                Subject = IdOf(game.Pass.Season),
                Goods = [.. level.Rwd[isGolden ? "1" : "0"]],
            });
        }
    }
}

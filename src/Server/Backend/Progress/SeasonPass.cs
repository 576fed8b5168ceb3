using System.Globalization;

namespace Server;

/// <summary>The season pass: points lift its level, levels set rewards aside, golden ones for those who bought the golden side.</summary>
public sealed class SeasonPass(PassRules rules, Seasons seasons)
{
    const string kDoublePoints = "BP-X";

    public PassRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdOf(int season) => Rules.Id.Replace("{n}", season.ToString(CultureInfo.InvariantCulture));

    public string TagOf(PassStage stage, Season season) => stage.Tg.Replace("{n}", season.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>The player's progress in the pass that runs now.</summary>
    public PassProgress Progress(GameRecord game, long now)
    {
        var season = Season(now).Number;
        // A computer whose date was wrong for a while must not cost anybody the season.
        if (game.Pass.Season < season)
        {
            game.Pass = new PassProgress { Season = season };
            HoldRewards(game, now);
        }
        return game.Pass;
    }

    /// <returns>What was added: more than `points` while a booster works.</returns>
    public int AddPoints(GameRecord game, int points, long now)
    {
        var progress = Progress(game, now);
        points *= game.Mods.Find(mod => mod.Item == kDoublePoints)?.Quantity ?? 1;
        progress.Points += points;
        Climb(game, now);
        return points;
    }

    public void BuyGolden(GameRecord game, long now)
    {
        Progress(game, now).IsGolden = true;
        HoldRewards(game, now);
    }

    /// <summary>Lifts the pass by one level; false on the last one.</summary>
    public bool SkipLevel(GameRecord game, long now)
    {
        var progress = Progress(game, now);
        if (progress.Level >= Rules.Levels.Lvls.Count)
            return false;
        progress.Points = Rules.Levels.Lvls[progress.Level].Sp;
        Climb(game, now);
        return true;
    }

    public bool IsAtTop(GameRecord game, long now) => Progress(game, now).Level >= Rules.Levels.Lvls.Count;

    void Climb(GameRecord game, long now)
    {
        game.Pass.Level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Pass.Points).Lv;
        HoldRewards(game, now);
    }

    void HoldRewards(GameRecord game, long now)
    {
        HoldRewards(game, game.Pass.Free, isGolden: false, now);
        if (game.Pass.IsGolden)
            HoldRewards(game, game.Pass.Golden, isGolden: true, now);
    }

    void HoldRewards(GameRecord game, PassTier tier, bool isGolden, long now)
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
                Expires = Season(now).End + Rules.Grace,
            });
        }
    }
}

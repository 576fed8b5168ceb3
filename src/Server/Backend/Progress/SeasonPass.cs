using System.Globalization;

namespace Server;

/// <summary>The season pass: points lift its level, levels set rewards aside, golden ones for those who bought the golden side.</summary>
public sealed class SeasonPass(PassRules rules, Seasons seasons)
{
    /// <summary>So many passes of other seasons are kept also without rewards.</summary>
    const int kKept = 5;

    public PassRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdOf(int season) => Rules.Id.Replace("{n}", season.ToString(CultureInfo.InvariantCulture));

    /// <summary>All seasons share their levels.</summary>
    public bool IsId(string id) => id.StartsWith(Rules.Id.Replace("{n}", ""), StringComparison.Ordinal);

    public string TagOf(PassStage stage, Season season) => stage.Tg.Replace("{n}", season.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>A new player has his first reward at once.</summary>
    public void Begin(GameRecord game, long now)
    {
        game.Pass = new PassProgress { Season = Season(now).Number };
        HoldRewards(game);
    }

    /// <summary>The player's progress in the pass that runs now.</summary>
    public PassProgress Progress(GameRecord game, long now)
    {
        var season = Season(now).Number;
        var left = game.Pass;
        if (left.Season == season)
            return left;
        foreach (var mission in game.Missions)
            mission.WasGolden |= left.IsGolden;
        game.EndedPasses.Add(left);
        game.Pass = KnownFor(game.EndedPasses, season) ?? new PassProgress { Season = season };
        game.EndedPasses.Remove(game.Pass);
        // what was bought by a date that was ahead counts now, not only in the season for which it was
        game.Pass.IsGolden |= left.IsGolden && left.Season > season;
        MoveTo(game, season);
        HoldRewards(game);
        var old = game.EndedPasses.SkipLast(kKept).Where(ended => !HasRewards(game, ended)).ToList();
        game.EndedPasses.RemoveAll(old.Contains);
        return game.Pass;
    }

    /// <summary>By a date from before all his seasons he keeps the pass that he has.</summary>
    static PassProgress? KnownFor(List<PassProgress> passes, int season) => passes.Find(pass => pass.Season == season)
        ?? passes.Find(pass => pass.OtherSeasons.Contains(season))
        ?? (passes.TrueForAll(pass => pass.Season > season) ? passes[^1] : null);

    /// <summary>Remembers the season from which he brings it, where he then has it again.</summary>
    void MoveTo(GameRecord game, int season)
    {
        if (game.Pass.Season == season)
            return;
        foreach (var reward in RewardsOf(game, game.Pass))
            reward.Subject = IdOf(season);
        GameRecord.AddOnce(game.Pass.OtherSeasons, game.Pass.Season);
        game.Pass.Season = season;
    }

    List<HeldReward> RewardsOf(GameRecord game, PassProgress pass) =>
        game.Held.FindAll(held => held.For == HeldFor.Pass && held.Subject == IdOf(pass.Season));

    bool HasRewards(GameRecord game, PassProgress pass) => RewardsOf(game, pass).Count > 0;

    /// <summary>The running pass, and before it those that have ended with rewards left.</summary>
    public IEnumerable<PassProgress> Open(GameRecord game) =>
        game.EndedPasses.Where(ended => ended.Season < game.Pass.Season && HasRewards(game, ended)).Append(game.Pass);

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

using System.Globalization;

namespace Server;

/// <summary>
/// The season pass. Points raise its level, and each level holds rewards for the player: free ones, and golden ones if they have bought the golden pass.
/// </summary>
public sealed class SeasonPass(PassRules rules, Seasons seasons)
{
    /// <summary>Number of passes of other seasons that are kept even if no rewards wait in them.</summary>
    const int kPassesKept = 5;

    public PassRules Rules { get; } = rules;

    public Season Season(long now) => seasons.At(now, Rules.Lasts);

    public string IdOf(int season) => Rules.Id.Replace("{n}", season.ToString(CultureInfo.InvariantCulture));

    /// <summary>Whether this is the id of a season pass, whatever the season.</summary>
    public bool IsId(string id) => id.StartsWith(Rules.Id.Replace("{n}", ""), StringComparison.Ordinal);

    public string TagOf(PassStage stage, Season season) => stage.Tg.Replace("{n}", season.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>Gives a new player a pass, with the first reward.</summary>
    public void Begin(GameRecord game, long now)
    {
        game.Pass = new PassProgress { Season = Season(now).Number };
        HoldRewards(game);
    }

    /// <summary>The player's progress in the present season. If the season has changed, the player first gets the pass for the new one.</summary>
    public PassProgress Progress(GameRecord game, long now)
    {
        var season = Season(now).Number;
        if (game.Pass.Season != season)
            ChangeSeason(game, season);
        return game.Pass;
    }

    /// <summary>Gives the player the pass for another season, and adds the previous one to the ended passes.</summary>
    void ChangeSeason(GameRecord game, int season)
    {
        var previous = game.Pass;
        // Owners of the golden pass can still claim its missions after the season.
        foreach (var mission in game.Missions)
            mission.WasGolden |= previous.IsGolden;
        game.EndedPasses.Add(previous);
        // If the date was corrected, the player may already have a pass for the season. It can also be the previous one, which then goes on.
        game.Pass = KnownFor(game.EndedPasses, season) ?? new PassProgress { Season = season };
        game.EndedPasses.Remove(game.Pass);
        // While the computer's date was too far ahead, the player may have bought the golden pass of a later season. It counts for this season, too.
        game.Pass.IsGolden |= previous.IsGolden && previous.Season > season;
        MoveTo(game, season);
        HoldRewards(game);
        ForgetOldPasses(game);
    }

    void ForgetOldPasses(GameRecord game)
    {
        var old = game.EndedPasses.SkipLast(kPassesKept).Where(ended => !HasRewards(game, ended)).ToList();
        game.EndedPasses.RemoveAll(old.Contains);
    }

    /// <summary>
    /// The pass that the player already has for a season; null if a new one must begin. If the date is before all their seasons, they keep the present one,
    /// which is the last in the list.
    /// </summary>
    static PassProgress? KnownFor(List<PassProgress> passes, int season)
    {
        var known = passes.Find(pass => pass.Season == season) ?? passes.Find(pass => pass.OtherSeasons.Contains(season));
        if (known is not null)
            return known;
        var isBeforeAll = passes.TrueForAll(pass => pass.Season > season);
        return isBeforeAll ? passes[^1] : null;
    }

    /// <summary>
    /// Moves the player's pass to another season. The old season is remembered, since the pass continues there if the date changes back.
    /// </summary>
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

    /// <summary>Past passes with rewards that wait, then the present one.</summary>
    public IEnumerable<PassProgress> Open(GameRecord game) =>
        game.EndedPasses.Where(ended => ended.Season < game.Pass.Season && HasRewards(game, ended)).Append(game.Pass);

    public PassProgress? Find(GameRecord game, string id) => game.EndedPasses.Append(game.Pass).FirstOrDefault(progress => IdOf(progress.Season) == id);

    public Season SeasonOf(PassProgress progress) => seasons.Numbered(progress.Season, Rules.Lasts);

    /// <returns>The points that were added, which are more than `points` while a booster is active.</returns>
    public int AddPoints(GameRecord game, int points, long now)
    {
        var progress = Progress(game, now);
        var factor = game.Mods.Find(mod => mod.Item == KnownItems.DoublePoints)?.Quantity ?? 1;
        points *= factor;
        progress.Points += points;
        UpdateLevel(game);
        return points;
    }

    public void BuyGolden(GameRecord game, long now)
    {
        Progress(game, now).IsGolden = true;
        HoldRewards(game);
    }

    /// <summary>Raises the pass by one level. Returns false if it is at the last one.</summary>
    public bool SkipLevel(GameRecord game, long now)
    {
        var progress = Progress(game, now);
        if (progress.Level >= Rules.Levels.Lvls.Count)
            return false;
        // The list begins with level 1.
        var nextLevel = Rules.Levels.Lvls[progress.Level];
        progress.Points = nextLevel.Sp;
        UpdateLevel(game);
        return true;
    }

    public int LevelsLeft(GameRecord game, long now) => Rules.Levels.Lvls.Count - Progress(game, now).Level;

    public bool IsAtTop(GameRecord game, long now) => LevelsLeft(game, now) <= 0;

    void UpdateLevel(GameRecord game)
    {
        game.Pass.Level = Rules.Levels.Lvls.Last(level => level.Sp <= game.Pass.Points).Lv;
        HoldRewards(game);
    }

    /// <summary>Adds the rewards of newly reached levels to those that the player can claim.</summary>
    void HoldRewards(GameRecord game)
    {
        HoldRewards(game, game.Pass.Free, isGolden: false);
        if (game.Pass.IsGolden)
            HoldRewards(game, game.Pass.Golden, isGolden: true);
    }

    void HoldRewards(GameRecord game, PassTier tier, bool isGolden)
    {
        var rewardKey = isGolden ? "1" : "0";
        while (tier.Held < game.Pass.Level)
        {
            var nextLevel = Rules.Levels.Lvls[tier.Held];
            tier.Held++;
            game.Held.Add(new HeldReward
            {
                Id = Secrets.NewId(),
                For = HeldFor.Pass,
                Level = nextLevel.Lv,
                IsGolden = isGolden,
                Subject = IdOf(game.Pass.Season),
                Goods = [.. nextLevel.Rwd[rewardKey]],
            });
        }
    }
}

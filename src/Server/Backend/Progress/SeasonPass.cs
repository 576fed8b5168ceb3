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

    /// <summary>Gives the player the pass for the present season, if they still have that of another one.</summary>
    public void UpdateSeason(GameRecord game, long now)
    {
        var season = Season(now).Number;
        if (game.Pass.Season != season)
            ChangeSeason(game, season);
    }

    /// <summary>Gives the player the pass for another season: a new one or, if the date was corrected, one that they already have.</summary>
    void ChangeSeason(GameRecord game, int season)
    {
        var previous = game.Pass;
        // Owners of the golden pass can still claim its missions after the season.
        foreach (var mission in game.Missions)
            mission.WasGolden |= previous.IsGolden;
        var next = KnownFor(game, season) ?? new PassProgress { Season = season };
        if (next != previous)
            ExchangePass(game, next, season);
        // A known pass may still have the number of another season.
        MoveTo(game, season);
        HoldRewards(game);
        ForgetOldPasses(game);
    }

    /// <summary>Moves the player's current pass to the ended ones and replaces it with <paramref name="next"/>, which may have been an ended one.</summary>
    static void ExchangePass(GameRecord game, PassProgress next, int season)
    {
        var previous = game.Pass;
        game.EndedPasses.Add(previous);
        game.EndedPasses.Remove(next);
        game.Pass = next;
        // While the computer's date was too far ahead, the player may have bought the golden pass of a later season. It counts for this season, too.
        var wasAhead = previous.Season > season;
        if (wasAhead && previous.IsGolden)
            next.IsGolden = true;
    }

    void ForgetOldPasses(GameRecord game)
    {
        var old = game.EndedPasses.SkipLast(kPassesKept).Where(ended => !HasRewards(game, ended)).ToList();
        game.EndedPasses.RemoveAll(old.Contains);
    }

    /// <summary>The pass that the player already has for a season, because the date was corrected; null if a new one must begin.</summary>
    static PassProgress? KnownFor(GameRecord game, int season)
    {
        List<PassProgress> passes = [.. game.EndedPasses, game.Pass];
        var known = passes.Find(pass => pass.Season == season) ?? passes.Find(pass => pass.OtherSeasons.Contains(season));
        if (known is not null)
            return known;
        // If the date is before all the player's seasons, the present pass goes on.
        var isBeforeAll = passes.TrueForAll(pass => pass.Season > season);
        return isBeforeAll ? game.Pass : null;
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
        UpdateSeason(game, now);
        var factor = game.Mods.Find(mod => mod.Item == KnownItems.DoublePoints)?.Quantity ?? 1;
        points *= factor;
        game.Pass.Points += points;
        UpdateLevel(game);
        return points;
    }

    public void BuyGolden(GameRecord game, long now)
    {
        UpdateSeason(game, now);
        game.Pass.IsGolden = true;
        HoldRewards(game);
    }

    /// <summary>Raises the pass by one level. Returns false if it is at the last one.</summary>
    public bool SkipLevel(GameRecord game, long now)
    {
        UpdateSeason(game, now);
        if (IsAtTop(game))
            return false;
        // The list begins with level 1.
        var nextLevel = Rules.Levels.Lvls[game.Pass.Level];
        game.Pass.Points = nextLevel.Sp;
        UpdateLevel(game);
        return true;
    }

    public int LevelsLeft(GameRecord game) => Rules.Levels.Lvls.Count - game.Pass.Level;

    /// <summary>Whether the player's pass has reached its last level.</summary>
    public bool IsAtTop(GameRecord game) => LevelsLeft(game) <= 0;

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

/*
 * Looks up earnings by category in the backend's response, and task and kill counts in the
 * separate round statistics. Either source may be null: lists are then null, the escrow id is
 * empty and numbers are 0.
 */
using System.Globalization;
using Api;

namespace Client;

/// <summary>Rewards and statistics of a match for the screens that follow. Empty if there is no confirmed result.</summary>
public readonly record struct GameEndDisplayStats(GameEndResponse? gameEndResponse, Dictionary<string, object?>? gameEndRoundStats = null)
{
    /// <summary>
    /// The task and kill keys name both a category of earnings and a statistic; gold, gem and
    /// trophy keys are matched against a reward's ItemId instead.
    /// </summary>
    public const string TASK_KEY = "tasks";
    public const string KILLS_KEY = "kills";
    public const string WIN_KEY = "win";
    public const string ALIVE_KEY = "alive";
    public const string SABOTAGE_KEY = "sbtwin";
    public const string SP_KEY = "sp";
    public const string GOLD_KEY = "gold";
    public const string GEM_KEY = "gem";
    public const string TROPHIES_KEY = "trp";

    /// <summary>Categories that count for the totals. The prize of an event has the category <see cref="SP_KEY"/>, and is shown separately.</summary>
    static readonly string[] sCountedCategories = [TASK_KEY, WIN_KEY, KILLS_KEY, ALIVE_KEY, SABOTAGE_KEY];

    public List<Reward>? GetTaskEarnings() => Earnings(TASK_KEY);
    public List<Reward>? GetKillEarnings() => Earnings(KILLS_KEY);
    public List<Reward>? GetWinEarnings() => Earnings(WIN_KEY);
    public List<Reward>? GetAliveEarnings() => Earnings(ALIVE_KEY);
    public List<Reward>? GetSabotageEarnings() => Earnings(SABOTAGE_KEY);
    public List<Reward>? GetSPEarnings() => Earnings(SP_KEY);
    public string GetEscrow() => gameEndResponse?.escrowId ?? "";
    public int GetTasks() => Stat(TASK_KEY);
    public int GetKills() => Stat(KILLS_KEY);
    public int GetTrophies() => GetTotalEarnedPointsFor(TROPHIES_KEY);
    public int GetTotalGold() => GetTotalEarnedPointsFor(GOLD_KEY);
    public int GetTotalGem() => GetTotalEarnedPointsFor(GEM_KEY);

    public int GetTotalEarnedPointsFor(string rewardKey)
    {
        int total = 0;
        // 10 gold under "win" and 5 under "kills" give 15; gold under "sp" isn't added. A missing
        // category adds 0, and a negative quantity lowers the total.
        foreach (string category in sCountedCategories)
            total += Earnings(category)?.Where(reward => reward.ItemId == rewardKey).Sum(reward => reward.Quantity) ?? 0;
        return total;
    }

    List<Reward>? Earnings(string key) => gameEndResponse?.GetEarnings(key);

    /// <summary>
    /// A missing key and a null value both give 0. Convert accepts other numeric types and numeric
    /// strings, but throws on text that isn't a number.
    /// </summary>
    int Stat(string key) => gameEndRoundStats?.GetValueOrDefault(key) is { } value ? Convert.ToInt32(value, CultureInfo.InvariantCulture) : 0;
}

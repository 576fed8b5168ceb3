using Api;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Looks up the rewards of a match, by what they were given for.</summary>
public static class MatchRewards
{
    public const string kCoinKey = "gold", kSpKey = "bppt", kXPKey = "xp";

    public static List<Reward>? GetRewardListFor(this GameEndDisplayStats stats, GameEndReward reward) => reward switch
    {
        GameEndReward.eTasksCompletion => stats.GetTaskEarnings(),
        GameEndReward.eKills => stats.GetKillEarnings(),
        GameEndReward.eWinLose => stats.GetWinEarnings(),
        GameEndReward.eAlive => stats.GetAliveEarnings(),
        GameEndReward.eSabotage => stats.GetSabotageEarnings(),
        GameEndReward.eSP => stats.GetSPEarnings(), // the prize of an event, not points for the season pass
        _ => null,
    };

    public static int GetEarnedValueFor(this GameEndDisplayStats stats, GameEndReward reward, string itemId) =>
        stats.GetRewardListFor(reward)?.Where(earned => earned.ItemId == itemId).Sum(earned => earned.Quantity) ?? 0;

    /// <summary>Total of an item earned in a match, including the prize of an event, which other totals leave out.</summary>
    public static int GetAllEarned(this GameEndDisplayStats stats, string itemId) =>
        Enum.GetValues<GameEndReward>().Sum(reward => stats.GetEarnedValueFor(reward, itemId));

    /// <summary>Name of what a reward was given for. Points for the season pass are always listed under PASS.</summary>
    /// <param name="kills">Number of the player's kills. If it is 0, the reward for kills is listed as one for assists.</param>
    public static string GetHeaderTxtFor(GameEndReward reward, string itemId, GAME_END result, int kills = 1)
    {
        if (itemId == kSpKey) return ScriptLocalization.Get("PASS");
        return reward switch
        {
            GameEndReward.eTasksCompletion => ScriptLocalization.Get("TASK"),
            GameEndReward.eKills when kills > 0 => ScriptLocalization.Get(MatchTraits.Current.DefeatsTerm),
            GameEndReward.eKills => ASSISTS,
            GameEndReward.eAlive => ScriptLocalization.Get("ALIVE"),
            GameEndReward.eSabotage => SABOTAGES,
            GameEndReward.eSP => ScriptLocalization.Get("PRIZE"),
            _ => NameOf(result),
        };
    }

    static string NameOf(GAME_END result) => result switch
    {
        GAME_END.DRAW => DRAW,
        GAME_END.LOST => ScriptLocalization.Get("LOSE"),
        _ => ScriptLocalization.Get("WIN"),
    };
}

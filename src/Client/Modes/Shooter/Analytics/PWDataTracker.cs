using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Collects data of a shooter match for analytics: the local player's statistics, and what last knocked them out.</summary>
public sealed class PWDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : ACSRoundDataTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    const string kDeathReason = "deathReason";
    const int kNoWave = -1;

    long matchStartTimeStamp = Util.CurrentUTCTimestamp;

    public override string dataTrackerId => Types.PUMBLE_WAR;
    public override bool includeRoundEndDataInMatchSummary => true;
    public override bool enableMatchTrackerOnly => true;

    /// <summary>
    /// Returns the name under which analytics events report a statistic of the server; empty if they don't report it. The server never sends the keys that
    /// begin with "player_".
    /// </summary>
    public static string GetTrackerKey(string? sfsKey) => sfsKey switch
    {
        MatchStats.WON => "matchWinReason", // despite the name, 1 if the player has won, otherwise 0
        MatchStats.SQUAD_PLACE => "squadRank",
        MatchStats.MVP or "player_mvp" => "isMVP",
        MatchStats.KILLS or "player_tk" => "totalKills",
        MatchStats.DEATHS => "totalDeaths",
        MatchStats.ASSISTS => "totalAssists",
        MatchStats.BEST_STREAK or "player_ks" => "totalKillStreak",
        MatchStats.DAMAGE_DEALT => "totalDamageDone",
        MatchStats.DAMAGE_TAKEN => "totalDamageReceived",
        MatchStats.SHOTS => "bulletsShot",
        MatchStats.HITS => "bulletsHit",
        MatchStats.REVIVES => "reviveSent",
        MatchStats.TIMES_REVIVED => "reviveRecvd",
        MatchStats.PLACE => "playerRank",
        MatchStats.LIVES_LEFT => "lives",
        MatchStats.POWER_UPS_USED => "totalPowerUpsUsed",
        MatchStats.POWER_UPS_TAKEN or "player_pue" => "totalPowerUpsEquipped",
        MatchStats.BOXES_OPENED => "lboxOpen",
        MatchStats.IS_PUBLIC => "isPublic",
        "uspu" => "powerup", // how often each type of power-up was used
        "eqpu" => "powerup_equip", // how often each type of power-up was taken
        "eqpl" => "lpow_equip", // the server always sends it empty
        MatchStats.SUPER_KILLS => "sw_kills",
        MatchStats.PRIMARY_KILLS => "pw_kills",
        MatchStats.SUPER_CHARGED => "sw_switch",
        MatchStats.SUPER_USED => "sw_activate",
        MatchStats.REVENGES or "player_revg" => "totalRevenge",
        MatchStats.DOMINATIONS or "player_dom" => "totalDomination",
        _ => "",
    };

    protected override void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        if (args.CompAdded.Data is not CustomData data) return;
        if (args.CompAdded.Id is Ids.MATCH_START or Ids.CUSTOM_DATA_MATCH_REJOIN) matchStartTimeStamp = Util.CurrentUTCTimestamp;
        if (args.CompAdded.Id != Ids.MATCH_END) return;
        var summary = new PlayerMatchEndStats(data.sfsObj);
        foreach (var (key, value) in summary.stats.Concat(summary.powerStats))
            if (GetTrackerKey(key) is { Length: > 0 } trackerKey) SetRoundData(trackerKey, value);
        SetRoundData("matchDuration", (int)Math.Max(0, Util.CurrentUTCTimestamp - matchStartTimeStamp));
    }

    protected override void OnActorCompUpdated(object? sender, ActorCompUpdatedEventArgs args)
    {
        if (args.CompUpdated.Data is not PumbleWarPlayerKillEffect effect || !args.Actor.IsMe() || args.Actor.IsSpectator()) return;
        string cause = "player";
        if (effect.killEffectStatus == PumbleWarPlayerKillEffectStatus.STORMKILL)
            cause = StormHandler.Instance?.CurrentWave is { number: not kNoWave } wave ? $"storm{wave.number}" : "storm";
        // Only the first knock-out is logged as an event of its own. Revenges and dominations by the local player are mistaken for knock-outs, since the room
        // reports them in the same component.
        if (!HasRoundData(kDeathReason)) QZGameAnalyticsDataHandler.LogPlayerDeathEvent($"KilledBy_{cause}");
        SetRoundData(kDeathReason, cause);
    }
}

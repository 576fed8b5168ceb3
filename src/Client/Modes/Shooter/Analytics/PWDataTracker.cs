using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Collects what I did in a shooter match, and what killed me.</summary>
public sealed class PWDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : ACSRoundDataTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    const string kDeathReason = "deathReason";

    long matchStartTimeStamp = Util.CurrentUTCTimestamp;

    public override string dataTrackerId => Types.PUMBLE_WAR;
    public override bool includeRoundEndDataInMatchSummary => true;
    public override bool enableMatchTrackerOnly => true;

    /// <summary>What events call a statistic of the server; empty if they don't tell it.</summary>
    public static string GetTrackerKey(string? sfsKey) => sfsKey switch
    {
        "winr" => "matchWinReason",
        "spos" => "squadRank",
        "mvp" or "player_mvp" => "isMVP",
        "tk" or "player_tk" => "totalKills",
        "td" => "totalDeaths",
        "as" => "totalAssists",
        "ks" or "player_ks" => "totalKillStreak",
        "dg" => "totalDamageDone",
        "dgin" => "totalDamageReceived",
        "bf" => "bulletsShot",
        "bh" => "bulletsHit",
        "rs" => "reviveSent",
        "rr" => "reviveRecvd",
        "pos" => "playerRank",
        "lives" => "lives",
        "pu" => "totalPowerUpsUsed",
        "pue" or "player_pue" => "totalPowerUpsEquipped",
        "co" => "lboxOpen",
        "isPublic" => "isPublic",
        "uspu" => "powerup",
        "eqpu" => "powerup_equip",
        "eqpl" => "lpow_equip",
        "kpsw" => "sw_kills",
        "kppw" => "pw_kills",
        "swc" => "sw_switch",
        "swa" => "sw_activate",
        "revg" or "player_revg" => "totalRevenge",
        "dom" or "player_dom" => "totalDomination",
        _ => "",
    };

    protected override void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        if (args.CompAdded.Data is not CustomData told) return;
        if (args.CompAdded.Id is Ids.MATCH_START or Ids.CUSTOM_DATA_MATCH_REJOIN) matchStartTimeStamp = Util.CurrentUTCTimestamp;
        if (args.CompAdded.Id != Ids.MATCH_END) return;
        var summary = new PlayerMatchEndStats(told.sfsObj);
        foreach (var (key, value) in summary.stats.Concat(summary.powerStats))
            if (GetTrackerKey(key) is { Length: > 0 } known) SetRoundData(known, value);
        SetRoundData("matchDuration", (int)Math.Max(0, Util.CurrentUTCTimestamp - matchStartTimeStamp));
    }

    protected override void OnActorCompUpdated(object? sender, ActorCompUpdatedEventArgs args)
    {
        if (args.CompUpdated.Data is not PumbleWarPlayerKillEffect effect || !args.Actor.IsMe() || args.Actor.IsSpectator()) return;
        string cause = effect.killEffectStatus != PumbleWarPlayerKillEffectStatus.STORMKILL ? "player"
            : StormHandler.Instance?.CurrentWave is { number: not -1 } wave ? $"storm{wave.number}" : "storm";
        if (!HasRoundData(kDeathReason)) QZGameAnalyticsDataHandler.LogPlayerDeathEvent($"KilledBy_{cause}");
        SetRoundData(kDeathReason, cause);
    }
}

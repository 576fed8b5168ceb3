using System.Globalization;
using Client;
using Tarsel.Analytics;
using MatchData = Tarsel.Analytics.QZGameAnalyticsDataHandler;

namespace zor;

/// <summary>
/// Finds values by name for analytics events, hints and tutorials. This class covers the game itself, such as the wallet and the current match.
/// <see cref="Tarsel.Analytics.EventParameterMapping"/> covers the use of the app.
/// </summary>
public static class EventParameterMapping
{
    const string kPreRegistered = "pre_reg", kDefaultPathId = "003";

    static GameManager Game => GameManager.GetInstance();
    static ProfileStats Stats => ProfileStats.Mine;
    static IHeroInventory? Heroes => Game.HeroManager?.CurrentHeroInventory;

    /// <param name="appCode">Not used. Analytics events pass it to all methods that find their values.</param>
    public static object? GetParameterValue(string appCode, string parameterName) => parameterName switch
    {
        "totalMatchPlayed" => Stats.GetGamesPlayed(),
        "upropTotalXP" => Stats.GetXPPoints(),
        "upropTotalIQ" => Stats.GetIQPoints(),
        "uproptrophyWallet" => Stats.GetTrophies(),
        "upropGoldWallet" or "goldWallet" => Stats.GetPlayerCoins(),
        "upropGemWallet" or "gemWallet" => Stats.GetPlayerGems(),
        // Events may have an entry fee, but players never bet.
        "upropCurrentBet" or "upropTotalBet" => 0,
        "upropPathIndex" => GetPathIndex(),
        "upropPathID" => Custom("upropPathID") ?? kDefaultPathId,
        "role" or "upropCurrentRole" => MatchData.GetCurrentPlayerRole(),
        "upropCurrentMatchEndRole" => MatchData.GetMatchEndPlayerRole(),
        "upropCurrentMatchType" or "mode" => MatchData.GetCurrentMatchMode(),
        "upropCurrentMatchResult" => MatchData.getCurrentMatchState(),
        "upropCurrentMatchJoinType" or "joinType" => MatchData.GetCurrentMatchJoinType(),
        "upropCurrentMatchPrivacy" or "matchPrivacy" => MatchData.GetMatchPrivacy(),
        "upropCurrentMap" or "map" => MatchData.GetMapType(),
        "playerCount" or "upropCurrentPlayerCount" => MatchData.GetCurrentMatchPlayerCount(),
        "upropCurrentGameSettings" => MatchData.IsDefaultGameSettingUsed(),
        "upropVoiceSettings" => MatchData.GetCurrentVoiceChannelSetting(),
        "upropMic" => MatchData.GetCurrentMicSetting(),
        "upropSpeaker" => MatchData.GetCurrentSpeakerSetting(),
        "upropVoiceChatPermission" => MicrophonePrompt.GetMicPermissionKey(),
        "upropBPLevel" => Game.BattlePassManager.BattlePassLevel,
        "upropGoldenPass" => Game.BattlePassManager.IsGoldPassUser ? 1 : 0,
        "upropHeroType" => Heroes?.GetCurrentHero()?.Configuration.HeroClass.ToString() ?? "NA",
        "upropCurrentHeroCount" => Heroes?.HerosOwnedCount ?? 1,
        "upropCurrentSkin" => Game.GetUserCustomizationDetail(CustomizationTab.Skin),
        "upropCurrentHat" => Game.GetUserCustomizationDetail(CustomizationTab.Hat),
        "upropCurrentPet" => Game.GetUserCustomizationDetail(CustomizationTab.Pet),
        "upropCurrentColour" => Game.GetUserCustomizationDetail(CustomizationTab.Color),
        "upropisTestDevice" => VLSDKManager.CurrentPlayer?.IsTestUser ?? false,
        "upropAgeGroup" => Game.GetPlayerAge(),
        "upropCurrentServerRegion" => QZRegionServerManager.Instance?.CurrentGameRegionName,
        _ => GetPreRegistrationStatus(parameterName),
    };

    public static int GetPathIndex()
    {
        var text = Convert.ToString(Custom("upropPathIndex"), CultureInfo.InvariantCulture);
        return int.TryParse(text, CultureInfo.InvariantCulture, out int index) ? index : 0;
    }

    /// <summary>Status of the player's registration for the game event in a name such as "pre_reg.EVENT_ID"; null for other names and unknown events.</summary>
    static int? GetPreRegistrationStatus(string parameterName)
    {
        if (!parameterName.StartsWith(kPreRegistered, StringComparison.Ordinal)) return null;
        if (parameterName.Split('.') is not [_, var eventId, ..]) return null;
        return (int?)GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId)?.eventEntryStatus;
    }

    static object? Custom(string key) => VLSDKManager.CurrentPlayerGame?.CustomData?.GetValueOrDefault(key);
}

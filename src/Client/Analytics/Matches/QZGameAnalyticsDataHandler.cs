using Client;
using Protocol.Rooms;
using QZ.Core;
using QZ_MiniTasks;

namespace Tarsel.Analytics;

/// <summary>Analytics data of the current or last match. The static setters write to the local store.</summary>
public sealed class QZGameAnalyticsDataHandler
{
    const string kJoinType = "curr_match_join_type", kMatchType = "current_match_type", kMode = "current_match_mode", kRole = "current_role";
    const string kPlayerCount = "current_match_player_count", kMap = "curr_map", kVoiceChannel = "curr_voice_ch", kLinkLocation = "curr_link_loc";
    const string kDefaultSettings = "cur_gm_set", kResult = "current_match_result", kEndRole = "match_end_role", kUnlockSeen = "_ul";
    const int kPingSamples = 10;

    static readonly PlayerOwned<QZGameAnalyticsDataHandler> sInstance = new(() => new QZGameAnalyticsDataHandler());

    /// <summary>A <see cref="GamePrivacyChange"/> as a number.</summary>
    int privacyChange;

    public static QZGameAnalyticsDataHandler Instance => sInstance.Value;

    /// <summary>Time at which the player entered the lobby, in seconds since 1970.</summary>
    public int LobbyJoinedTime { get; set; }
    public bool DidJoinViaCode { get; set; }
    public QZPlayerDeathReason PlayerDeathReason { get; set; }
    /// <summary>Number of tasks that the player had at the start of the match.</summary>
    public int TotalTaskCount { get; set; }
    public int MiniGamesCompletedCount { get; set; }
    public int MiniGamesAbandonedCount { get; set; }
    public int MiniGamesFailedCount { get; set; }
    public int KillsMadeWhenBeingImposter { get; set; }
    public int BodyReportsByPlayer { get; set; }
    public int EmergencyMeetingCalled { get; set; }
    public int TotalTimesAdminUsed { get; set; }
    public int TotalTimesCameraUsed { get; set; }
    public int PetTaskCompleted { get; set; }

    /// <summary>Progress of all players' tasks together, in percent.</summary>
    public int TaskCompletePercentByPumbles { get; set; }

    /// <summary>Sabotages that the player started or repaired: 1 is the hell's gate, 2 the monsters and 3 the fireplace.</summary>
    public int TotalSabotage_1_Initiated { get; private set; }
    public int TotalSabotage_2_Initiated { get; private set; }
    public int TotalSabotage_3_Initiated { get; private set; }
    public int TotalSabotage_1_Fixed { get; private set; }
    public int TotalSabotage_2_Fixed { get; private set; }
    public int TotalSabotage_3_Fixed { get; private set; }
    public int TotalSabotagesInitiatedByThePlayer => TotalSabotage_1_Initiated + TotalSabotage_2_Initiated + TotalSabotage_3_Initiated;
    public int TotalSabotagesFixedByThePlayer => TotalSabotage_1_Fixed + TotalSabotage_2_Fixed + TotalSabotage_3_Fixed;

    /// <summary>Number of mazes that were opened, and number of mazes from which the player escaped.</summary>
    public int TotalMazeSabotageInitiated { get; set; }
    public int TotalMazeSabotageFixed { get; set; }

    /// <summary>True if the player is a cop. The match summary then contains the number of captured robbers.</summary>
    public bool isMyPlayerACop { get; set; }

    /// <summary>Number of times that the player hid in a room or searched its hiding places, by room id.</summary>
    readonly SortedDictionary<int, int> roomHideStateDict = [];
    int numImposterKillsAtHiddenSpots;
    public IGameAnalyticsHandler? gameAnalyticsHandler { get; private set; }

    /// <summary>The latest latencies, in milliseconds.</summary>
    public SlidingBuffer<int> PingRateChangeList { get; } = new(kPingSamples);

    static ILocalStorage Store => LocalStorage.Instance;

    public int TaskCompletedPercent => GetFinishedPercent(GameManager.GetInstance().GameData.GetMyPlayer()?.Tasks);

    /// <summary>Replaces the instance by an empty one. The old one also forgets the hiding places, in case somebody still holds it.</summary>
    public static void ClearInstance()
    {
        Instance.ClearHideDetails();
        sInstance.Value = new();
    }

    public void SetAnalyticsHandler(IGameAnalyticsHandler? handler) => gameAnalyticsHandler = handler;

    /// <summary>Drops the measured latencies. Despite the name, the handler stays.</summary>
    public void ResetGameAnalyticsHandler() => PingRateChangeList.Clear();
    public void SetPrivacyChange(int value) => privacyChange = value;
    public int GetPrivacyChange() => privacyChange;

    /// <summary>Finished tasks in percent of <see cref="TotalTaskCount"/>.</summary>
    public int GetFinishedPercent(List<Protocol.Rooms.Classic.Task>? tasks)
    {
        if (TotalTaskCount <= 0) return 0;
        int finishedCount = tasks?.Count(task => task.IsDone) ?? 0;
        return finishedCount * 100 / TotalTaskCount;
    }

    public void IncrementSabotageInitiatedCount(QZMiniTasks task)
    {
        switch (task)
        {
            case QZMiniTasks.eHellsGate: TotalSabotage_1_Initiated++; break;
            case QZMiniTasks.eMonsterSpawn: TotalSabotage_2_Initiated++; break;
            case QZMiniTasks.eFireplace: TotalSabotage_3_Initiated++; break;
        }
    }

    public void IncrementSabotageFixedCount(string task)
    {
        switch (task)
        {
            case "S1": TotalSabotage_1_Fixed++; break;
            case "S2": TotalSabotage_2_Fixed++; break;
            case "S3": TotalSabotage_3_Fixed++; break;
        }
    }

    public void InitHideCounter(int room) => roomHideStateDict[room] = 0;
    public void IncrementHideCounter(int room) => roomHideStateDict[room] = roomHideStateDict.GetValueOrDefault(room) + 1;
    public void ClearHideDetails() => roomHideStateDict.Clear();
    public void IncrementKillsAtHiddenSpots() => numImposterKillsAtHiddenSpots++;
    public HideStateDetails GetHideStateDetails() => new(
        hideSpotName: string.Join('_', roomHideStateDict.Keys), hideCount: string.Join('_', roomHideStateDict.Values), numImposterKillsAtHiddenSpots);

    public static void SetCurrentMatchJoinType(GameJoinType joinType) => Store.SetInt(kJoinType, (int)joinType);
    public static string GetCurrentMatchJoinType() => ((GameJoinType)Store.GetIntOrDefault(kJoinType)).ToString();

    public static void SetCurrentMatchType(QZGameOptions option) => Store.SetInt(kMatchType, (int)option);
    public static QZGameOptions GetCurntMatchType() => (QZGameOptions)Store.GetIntOrDefault(kMatchType);

    public static void SetCurrentMatchMode(GameMode mode) => Store.SetInt(kMode, (int)mode);
    public static GameMode GetCurrentGameMode() => (GameMode)Store.GetIntOrDefault(kMode);
    public static string GetCurrentMatchMode() => AnalyticsNames.GetPropertyKeyForGameMode(GetCurrentGameMode());

    public static void SetCurrentPlayerRole(PlayerRole role) => Store.SetInt(kRole, (int)role);
    public static PlayerRole GetCurrentPlayerRoleInMatch() => (PlayerRole)Store.GetIntOrDefault(kRole);
    public static string GetCurrentPlayerRole() => AnalyticsNames.GetPropertyKeyForPlayerRole(GetCurrentPlayerRoleInMatch());

    public static void SetCurrentMatchPlayerCount(int count) => Store.SetInt(kPlayerCount, count);
    public static int GetCurrentMatchPlayerCount() => Store.GetIntOrDefault(kPlayerCount);

    public static void SetMapType(GameMap map) => Store.SetInt(kMap, (int)map);
    public static GameMap GetCurrentSelectedMap() => (GameMap)Store.GetIntOrDefault(kMap);
    public static string GetMapType() => AnalyticsNames.GetPropertyKeyForMap(GetCurrentSelectedMap());

    public static void SetCurrentVoiceChannelSetting(string channel) => Store.SetString(kVoiceChannel, channel);
    public static string GetCurrentVoiceChannelSetting() => Store.GetString(kVoiceChannel) is { Length: > 0 } channel ? channel : "ALL";

    public static void SetCurrentLinkLocation(string linkLocation) => Store.SetString(kLinkLocation, linkLocation);
    public static string GetCurrentMicSetting() => OnOff(VelMora.Voice.VoiceChatSDKManager.GetInstance().IsMicMuted());
    public static string GetCurrentSpeakerSetting() => OnOff(VelMora.Voice.VoiceChatSDKManager.GetInstance().IsSpeakerMuted());
    static string OnOff(bool isMuted) => isMuted ? "off" : "on";

    public static string GetCurrentLinkLocation() => Store.GetString(kLinkLocation) is { Length: > 0 } place ? place : "None";

    public static void SetIsDefaultGameSettingUsed(bool value) => Store.SetBool(kDefaultSettings, value);

    /// <summary>"Default" or "Changed". If nothing is stored yet, also stores that the default is used.</summary>
    public static string IsDefaultGameSettingUsed()
    {
        if (!Store.HasKey(kDefaultSettings)) SetIsDefaultGameSettingUsed(true);
        return Store.GetBool(kDefaultSettings) ? "Default" : "Changed";
    }

    public static MatchState CurrentMatchState => (MatchState)Store.GetIntOrDefault(kResult);
    public static void setCurrentMatchState(MatchState state) => Store.SetInt(kResult, (int)state);
    public static string getCurrentMatchState() => AnalyticsNames.GetPropertyKeyForMatchState(CurrentMatchState);

    /// <summary>Name of the match state for game events. While the match runs, a living player counts as a winner.</summary>
    public static string getCurrentMatchStateForEvent(bool isAlive)
    {
        var state = CurrentMatchState;
        if (state == MatchState.eInProgress) state = isAlive ? MatchState.eWon : MatchState.eLost;
        return AnalyticsNames.GetPropertyKeyForMatchState(state);
    }

    public static void SetMatchEndPlayerRole(PlayerMatchEndRole role) => Store.SetInt(kEndRole, (int)role);
    public static string GetMatchEndPlayerRole() => AnalyticsNames.GetPropertyKeyForMatchEndRole((PlayerMatchEndRole)Store.GetIntOrDefault(kEndRole));

    /// <param name="map">Name of the map in lower case.</param>
    public static void UpdateNumPublicGamesStartedInMap(string map) => Store.Increment(map);
    public static int GetNumPublicGamesStartedInMap(string map) => Store.GetIntOrDefault(map);
    public static void SetDidSeeMapUnlockPopup(string map) => Store.SetBool(map + kUnlockSeen, true);
    public static bool DidSeeMapUnlockPopup(string map) => Store.GetBoolOrDefault(map + kUnlockSeen);

    /// <summary>Sets the match counters from the player's record, if this computer has none yet.</summary>
    public static void RestoreAnalyticsData(VLPlayerGame playerGame)
    {
        if (AnalyticsParameterTracking.HasSetMatchesCompletedData()) return;
        var stats = new ProfileStats(playerGame);
        AnalyticsParameterTracking.SetTotalMatchesLost(stats.GetTotalLosses());
        AnalyticsParameterTracking.SetTotalMatchesWon(stats.GetTotalWins());
        AnalyticsParameterTracking.TotalMatchesStarted = stats.GetTotalMatchesPlayed();
    }
}

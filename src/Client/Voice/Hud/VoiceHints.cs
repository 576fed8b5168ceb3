using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol.Rooms;
using QZ.VoiceChat;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Tells the player when he can talk, at the first few matches of each voice setting.</summary>
sealed class VoiceHints
{
    const string voiceChatTutorialKey = "voice_tut";
    const int kMost = 3;

    readonly Dictionary<string, VoiceChatTutorialStatus> tutorialStatusDict = Read();

    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;

    public string? AtStart() => Once(TutorialView.GameStart, GetMessageForVoiceChat(true));

    /// <summary>Where only the living talk, the dead are told that they can listen.</summary>
    public string? AtMeeting()
    {
        bool isForTheLiving = Voice.CanJoinVoiceChat && Voice.CheckIfCanTalk(true, false) && !Voice.CheckIfCanTalk(false, false);
        return Once(TutorialView.Meeting, !isForTheLiving ? "" : Voice.IsAlive ? PUMBLES_MEETING_TALK_MSG : GetMessageForVoiceChat(false));
    }

    public string? AtDeath() => Once(TutorialView.Dead, GetMessageForVoiceChat(false));

    public static string GetMessageForVoiceChat(bool isPlayerAlive)
    {
        if (!Voice.CanJoinVoiceChat) return "";
        bool talks = Voice.CheckIfCanTalk(isPlayerAlive, false), listens = Voice.CheckIfCanListen(isPlayerAlive);
        string silence = MatchTraits.Current.HasBell ? PUMBLES_CANNOT_TALK_MSG : NOBODY_CAN_TALK_MSG;
        // Where the living hear them too, the dead are no ghosts among themselves.
        return isPlayerAlive || talks && Voice.CheckIfCanListen(true)
            ? talks ? PUMBLES_CAN_TALK_MSG : listens ? PUMBLE_CAN_LISTEN_MSG : silence
            : talks ? GHOST_CAN_TALK_MSG : listens ? GHOST_CAN_LISTEN_MSG : GHOSTS_CANNOT_TALK_MSG;
    }

    string? Once(TutorialView view, string message)
    {
        // With bots only there is nobody to talk to.
        if (message.Length == 0 || !Voice.HasEnoughPlayersForVoiceChat) return null;
        int voiceChatSetting = GameManager.GetInstance().GetVoiceChat();
        if (!CanShowTutorial(voiceChatSetting, view)) return null;
        UpdateTutorialState(voiceChatSetting, view);
        return message;
    }

    /// <summary>Where those who watch may talk too, everybody is told again in each match.</summary>
    bool CanShowTutorial(int voiceChatSetting, TutorialView tutorialView)
    {
        var status = StatusOf(voiceChatSetting);
        bool watchersToo = VoiceChatSettingsConfigManager.GetInstance().CanSpectatorsJoinVoiceChat;
        return Voice.IsSpectator ? watchersToo : tutorialView switch
        {
            TutorialView.GameStart => status.CanShowOnGameStart || watchersToo,
            TutorialView.Meeting => status.CanShowOnMeeting || watchersToo,
            _ => status.CanShowOnPlayerDead,
        };
    }

    void UpdateTutorialState(int voiceChatSetting, TutorialView tutorialView)
    {
        StatusOf(voiceChatSetting).IncrViewCount(tutorialView);
        LocalStorage.Instance.SetString(voiceChatTutorialKey, JsonSerializer.Serialize(tutorialStatusDict));
    }

    VoiceChatTutorialStatus StatusOf(int voiceChatSetting)
    {
        string setting = voiceChatSetting.ToString(CultureInfo.InvariantCulture);
        if (!tutorialStatusDict.TryGetValue(setting, out var status)) tutorialStatusDict[setting] = status = new();
        return status;
    }

    static Dictionary<string, VoiceChatTutorialStatus> Read() =>
        ConfigFile.Parse<Dictionary<string, VoiceChatTutorialStatus>>(LocalStorage.Instance.GetString(voiceChatTutorialKey)) ?? [];

    enum TutorialView { GameStart, Meeting, Dead }

    sealed class VoiceChatTutorialStatus
    {
        [JsonPropertyName("d")] public VoiceChatTutorialTracker playerDeadViewCount { get; init; } = new();
        [JsonPropertyName("s")] public VoiceChatTutorialTracker gameStartViewCount { get; init; } = new();
        [JsonPropertyName("m")] public VoiceChatTutorialTracker meetingViewCount { get; init; } = new();

        [JsonIgnore] public bool CanShowOnPlayerDead => playerDeadViewCount.ViewCount < kMost;
        [JsonIgnore] public bool CanShowOnGameStart => gameStartViewCount.ViewCount < kMost;
        [JsonIgnore] public bool CanShowOnMeeting => meetingViewCount.ViewCount < kMost;

        public void IncrViewCount(TutorialView view)
        {
            var seen = view switch
            {
                TutorialView.GameStart => gameStartViewCount,
                TutorialView.Meeting => meetingViewCount,
                _ => playerDeadViewCount,
            };
            seen.ViewCount++;
        }
    }

    sealed class VoiceChatTutorialTracker
    {
        [JsonPropertyName("cnt")] public int ViewCount { get; set; }
    }
}

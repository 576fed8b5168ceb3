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

    public string? AtMeeting() => Once(TutorialView.Meeting,
        Voice.CanJoinVoiceChat && Voice.CheckIfCanTalk(true, false) && !Voice.CheckIfCanTalk(false, false) ? PUMBLES_MEETING_TALK_MSG : "");

    public string? AtDeath() => Once(TutorialView.Dead, GetMessageForVoiceChat(false));

    public static string GetMessageForVoiceChat(bool isPlayerAlive)
    {
        if (!Voice.CanJoinVoiceChat) return "";
        bool talks = Voice.CheckIfCanTalk(isPlayerAlive, false), listens = Voice.CheckIfCanListen(isPlayerAlive);
        return isPlayerAlive
            ? talks ? PUMBLES_CAN_TALK_MSG : listens ? PUMBLE_CAN_LISTEN_MSG : PUMBLES_CANNOT_TALK_MSG
            : talks ? GHOST_CAN_TALK_MSG : listens ? GHOST_CAN_LISTEN_MSG : GHOSTS_CANNOT_TALK_MSG;
    }

    string? Once(TutorialView view, string message)
    {
        // With bots only there is nobody to talk to.
        if (message.Length == 0 || !Voice.HasEnoughPlayersForVoiceChat) return null;
        string setting = GameManager.GetInstance().GetVoiceChat().ToString(CultureInfo.InvariantCulture);
        if (!tutorialStatusDict.TryGetValue(setting, out var status)) tutorialStatusDict[setting] = status = new();
        if (!CanShowTutorial(status, view)) return null;
        status.CountOf(view).ViewCount++;
        LocalStorage.Instance.SetString(voiceChatTutorialKey, JsonSerializer.Serialize(tutorialStatusDict));
        return message;
    }

    /// <summary>Where those who watch may talk too, everybody is told again in each match.</summary>
    static bool CanShowTutorial(VoiceChatTutorialStatus status, TutorialView view)
    {
        bool watchersToo = VoiceChatSettingsConfigManager.GetInstance().CanSpectatorsJoinVoiceChat;
        if (Voice.IsSpectator) return watchersToo;
        return status.CountOf(view).ViewCount < kMost || (watchersToo && view != TutorialView.Dead);
    }

    static Dictionary<string, VoiceChatTutorialStatus> Read() =>
        ConfigFile.Parse<Dictionary<string, VoiceChatTutorialStatus>>(LocalStorage.Instance.GetString(voiceChatTutorialKey)) ?? [];

    enum TutorialView { GameStart, Meeting, Dead }

    sealed class VoiceChatTutorialStatus
    {
        [JsonPropertyName("d")] public VoiceChatTutorialTracker playerDeadViewCount { get; init; } = new();
        [JsonPropertyName("s")] public VoiceChatTutorialTracker gameStartViewCount { get; init; } = new();
        [JsonPropertyName("m")] public VoiceChatTutorialTracker meetingViewCount { get; init; } = new();

        public VoiceChatTutorialTracker CountOf(TutorialView view) => view switch
        {
            TutorialView.GameStart => gameStartViewCount,
            TutorialView.Meeting => meetingViewCount,
            _ => playerDeadViewCount,
        };
    }

    sealed class VoiceChatTutorialTracker
    {
        [JsonPropertyName("cnt")] public int ViewCount { get; set; }
    }
}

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

    public string? AtStart() => Once(status => status.gameStartViewCount, GetMessageForVoiceChat(true));

    public string? AtMeeting() => Once(status => status.meetingViewCount,
        Voice.CanJoinVoiceChat && Voice.CheckIfCanTalk(true, false) && !Voice.CheckIfCanTalk(false, false) ? PUMBLES_MEETING_TALK_MSG : "");

    public string? AtDeath() => Once(status => status.playerDeadViewCount, GetMessageForVoiceChat(false));

    public static string GetMessageForVoiceChat(bool isPlayerAlive)
    {
        if (!Voice.CanJoinVoiceChat) return "";
        bool talks = Voice.CheckIfCanTalk(isPlayerAlive, false), listens = Voice.CheckIfCanListen(isPlayerAlive);
        return isPlayerAlive
            ? talks ? PUMBLES_CAN_TALK_MSG : listens ? PUMBLE_CAN_LISTEN_MSG : PUMBLES_CANNOT_TALK_MSG
            : talks ? GHOST_CAN_TALK_MSG : listens ? GHOST_CAN_LISTEN_MSG : GHOSTS_CANNOT_TALK_MSG;
    }

    string? Once(Func<VoiceChatTutorialStatus, VoiceChatTutorialTracker> which, string message)
    {
        bool watchersToo = VoiceChatSettingsConfigManager.GetInstance().CanSpectatorsJoinVoiceChat;
        // With bots only there is nobody to talk to.
        if (message.Length == 0 || !Voice.HasEnoughPlayersForVoiceChat || (Voice.IsSpectator && !watchersToo)) return null;
        string setting = GameManager.GetInstance().GetVoiceChat().ToString(CultureInfo.InvariantCulture);
        if (!tutorialStatusDict.TryGetValue(setting, out var status)) tutorialStatusDict[setting] = status = new();
        var shown = which(status);
        if (shown.ViewCount >= kMost) return null;
        shown.ViewCount++;
        LocalStorage.Instance.SetString(voiceChatTutorialKey, JsonSerializer.Serialize(tutorialStatusDict));
        return message;
    }

    static Dictionary<string, VoiceChatTutorialStatus> Read() =>
        ConfigFile.Parse<Dictionary<string, VoiceChatTutorialStatus>>(LocalStorage.Instance.GetString(voiceChatTutorialKey)) ?? [];

    sealed class VoiceChatTutorialStatus
    {
        [JsonPropertyName("d")] public VoiceChatTutorialTracker playerDeadViewCount { get; init; } = new();
        [JsonPropertyName("s")] public VoiceChatTutorialTracker gameStartViewCount { get; init; } = new();
        [JsonPropertyName("m")] public VoiceChatTutorialTracker meetingViewCount { get; init; } = new();
    }

    sealed class VoiceChatTutorialTracker
    {
        [JsonPropertyName("cnt")] public int ViewCount { get; set; }
    }
}

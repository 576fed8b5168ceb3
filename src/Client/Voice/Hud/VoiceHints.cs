/*
 * Chooses the voice chat message that suits the player's situation and limits how often it
 * appears. AtStart, AtMeeting and AtDeath pick a text from the voice chat manager's current rules
 * and hand it to TakeHint, which returns it or null. Views are counted per voice chat setting and
 * per occasion in one dictionary, read from local storage on construction and written back whole
 * after each counted hint. Two instances alive together would therefore overwrite each other's
 * counts.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol.Rooms;
using QZ.VoiceChat;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Provides hints on when the player can talk, for the first matches with each voice setting.</summary>
sealed class VoiceHints
{
    const string voiceChatTutorialKey = "voice_tut";
    /// <summary>
    /// Compared with the count before it is raised: 0, 1 and 2 still allow a hint, 3 doesn't.
    /// </summary>
    const int kMaxViews = 3;

    readonly Dictionary<string, VoiceChatTutorialStatus> tutorialStatusDict = Read();

    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;

    public string? AtStart() => TakeHint(TutorialView.GameStart, GetMessageForVoiceChat(isPlayerAlive: true));

    /// <summary>Returns the hint for a meeting in which only living players can talk. Null if no hint is needed.</summary>
    public string? AtMeeting()
    {
        // Needed here because the message for living players below is fixed, so it wouldn't come
        // back empty when the player can't join.
        if (!Voice.CanJoinVoiceChat) return null;
        bool canLivingTalk = Voice.CheckIfCanTalk(isAlive: true, isSpectator: false);
        bool canGhostsTalk = Voice.CheckIfCanTalk(isAlive: false, isSpectator: false);
        if (!canLivingTalk || canGhostsTalk) return null;
        // Ghosts can't talk at this point, so a dead player gets one of the two messages for
        // silent ghosts.
        string message = Voice.IsAlive ? PUMBLES_MEETING_TALK_MSG : GetMessageForVoiceChat(isPlayerAlive: false);
        return TakeHint(TutorialView.Meeting, message);
    }

    public string? AtDeath() => TakeHint(TutorialView.Dead, GetMessageForVoiceChat(isPlayerAlive: false));

    /// <summary>
    /// Returns an empty string if the player can't join, which TakeHint turns into null. Calling
    /// this directly counts no view.
    /// </summary>
    public static string GetMessageForVoiceChat(bool isPlayerAlive)
    {
        if (!Voice.CanJoinVoiceChat) return "";
        bool canTalk = Voice.CheckIfCanTalk(isPlayerAlive, isSpectator: false);
        bool canListen = Voice.CheckIfCanListen(isPlayerAlive);
        if (isPlayerAlive)
        {
            if (canTalk) return PUMBLES_CAN_TALK_MSG;
            if (canListen) return PUMBLE_CAN_LISTEN_MSG;
            // Reached only if the living can neither talk nor listen; the match then decides
            // between the two refusals.
            bool hasMeetings = MatchTraits.Current.HasBell;
            return hasMeetings ? PUMBLES_CANNOT_TALK_MSG : NOBODY_CAN_TALK_MSG;
        }
        if (!canTalk) return canListen ? GHOST_CAN_LISTEN_MSG : GHOSTS_CANNOT_TALK_MSG;
        // GHOST_CAN_TALK_MSG promises only that other ghosts hear the player.
        bool canLivingHearGhosts = Voice.CheckIfCanListen(isAlive: true);
        return canLivingHearGhosts ? PUMBLES_CAN_TALK_MSG : GHOST_CAN_TALK_MSG;
    }

    /// <summary>Returns the message and counts it as shown, or returns null if it isn't to be shown.</summary>
    string? TakeHint(TutorialView view, string message)
    {
        // With bots only there is nobody to talk to.
        if (message.Length == 0 || !Voice.HasEnoughPlayersForVoiceChat) return null;
        int voiceChatSetting = GameManager.GetInstance().GetVoiceChat();
        if (!CanShowTutorial(voiceChatSetting, view)) return null;
        // Counts the view before the caller has the message, so a caller that drops it still uses
        // up a view.
        UpdateTutorialState(voiceChatSetting, view);
        return message;
    }

    /// <summary>Whether to show a hint. Where spectators can join the voice chat, the hints for the start and for meetings are shown in every match.</summary>
    bool CanShowTutorial(int voiceChatSetting, TutorialView tutorialView)
    {
        var status = StatusOf(voiceChatSetting);
        bool spectatorsJoin = VoiceChatSettingsConfigManager.GetInstance().CanSpectatorsJoinVoiceChat;
        // Spectators bypass the counts on all occasions, yet their hints still raise them.
        if (Voice.IsSpectator) return spectatorsJoin;
        // With a count of 3 and spectators able to join, the start hint still appears, but the
        // death hint doesn't.
        return tutorialView switch
        {
            TutorialView.GameStart => status.CanShowOnGameStart || spectatorsJoin,
            TutorialView.Meeting => status.CanShowOnMeeting || spectatorsJoin,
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
        // The invariant culture keeps the stored key the same whatever the device's language.
        string setting = voiceChatSetting.ToString(CultureInfo.InvariantCulture);
        if (!tutorialStatusDict.TryGetValue(setting, out var status))
        {
            status = new();
            tutorialStatusDict[setting] = status;
        }
        return status;
    }

    static Dictionary<string, VoiceChatTutorialStatus> Read() =>
        ConfigFile.Parse<Dictionary<string, VoiceChatTutorialStatus>>(LocalStorage.Instance.GetString(voiceChatTutorialKey)) ?? [];

    /// <summary>
    /// Both switches treat any value other than GameStart and Meeting as Dead, so a new member
    /// needs its own arm in each.
    /// </summary>
    enum TutorialView { GameStart, Meeting, Dead }

    sealed class VoiceChatTutorialStatus
    {
        /// <summary>
        /// The short JSON names are the stored format; changing one would lose the counts saved
        /// under it.
        /// </summary>
        [JsonPropertyName("d")] public VoiceChatTutorialTracker playerDeadViewCount { get; init; } = new();
        [JsonPropertyName("s")] public VoiceChatTutorialTracker gameStartViewCount { get; init; } = new();
        [JsonPropertyName("m")] public VoiceChatTutorialTracker meetingViewCount { get; init; } = new();

        [JsonIgnore] public bool CanShowOnPlayerDead => playerDeadViewCount.ViewCount < kMaxViews;
        [JsonIgnore] public bool CanShowOnGameStart => gameStartViewCount.ViewCount < kMaxViews;
        [JsonIgnore] public bool CanShowOnMeeting => meetingViewCount.ViewCount < kMaxViews;

        public void IncrViewCount(TutorialView view)
        {
            // Trackers are classes, so the increment below changes the stored object. With a
            // struct it would change only a copy.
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

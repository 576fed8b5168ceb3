/*
 * Fills a list of rows with the players of the voice channel and keeps it current while the panel
 * is enabled. InitUI stores its arguments first, since UpdatePlayerList returns early without them
 * and Describe takes the rows' callbacks from them. UpdatePlayerList then assigns players to
 * reusable rows, and voice events change single rows, which Find looks up by player id.
 */
using Protocol.Rooms;
using QZ.VoiceChat;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Panel with the players of the voice channel, drawn as an old radio.</summary>
public sealed class VoiceChatUI : QZAbstractGameScreen
{
    [Field] Label m_headerLabel = null!;
    [Field] Label m_descLabel = null!;
    [Field] VoiceChatButtonGrp m_voiceChatBtnGrp = null!;
    [Field] Node m_scrollGrid = null!;
    [Field] Template m_playerPrefabObject = null!;
    [Field] Sprite m_micOn = null!;
    [Field] Sprite m_micOff = null!;
    [Field] Sprite m_speakerOn = null!;
    [Field] Sprite m_speakerOff = null!;
    [Field] Button mClose = null!;

    /// <summary>
    /// Only grows. Row i shows the i-th listed player, and rows beyond the list are hidden for
    /// later use.
    /// </summary>
    readonly List<VoiceChatRowUI> rowObjectList = [];
    /// <summary>
    /// Null until the first InitUI. It is kept when the panel hides, so UpdatePlayerList can still
    /// refresh the rows then.
    /// </summary>
    VoiceChatUIInitArgs? mShown;

    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;

    protected override void OnCreated() => mClose.Tapped += Hide;

    protected override void OnEnabled()
    {
        Voice.OnVoiceChannelUserMuted += OnUserMuted;
        Voice.OnVoiceChannelUserJoined += OnUserJoined;
        Voice.OnVoiceChannelUserLeft += OnUserLeft;
        Voice.OnVoiceChannelAudioEnergyChanged += OnEnergyChanged;
    }

    /// <summary>
    /// Has to mirror OnEnabled, or a handler left behind would run twice per event after the next
    /// enabling.
    /// </summary>
    protected override void OnDisabled()
    {
        Voice.OnVoiceChannelUserMuted -= OnUserMuted;
        Voice.OnVoiceChannelUserJoined -= OnUserJoined;
        Voice.OnVoiceChannelUserLeft -= OnUserLeft;
        Voice.OnVoiceChannelAudioEnergyChanged -= OnEnergyChanged;
    }

    public void InitUI(VoiceChatUIInitArgs voiceChatUIInitArgs)
    {
        mShown = voiceChatUIInitArgs;
        SetHeader($"{AUDIO_SETTING} : {mShown.header}");
        SetDesc(mShown.desc);
        UpdatePlayerList(mShown.players);
        m_voiceChatBtnGrp.Init(mShown.voiceChatButtonGrpInitArgs);
        Show(shouldShow: true);
    }

    public void SetHeader(string text) => m_headerLabel.Text = text.ToUpperInvariant();
    public void SetDesc(string text) => m_descLabel.Text = text.ToUpperInvariant();

    public void UpdateAudioButtons(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted) =>
        m_voiceChatBtnGrp.UpdateAudioButtons(canTalk, isMicMuted, canListen, isSpeakerMuted, hideBtnIfDisabled: false);

    public void MuteAndDisableMic()
    {
        m_voiceChatBtnGrp.MuteMic(isMicMuted: true);
        m_voiceChatBtnGrp.EnableMic(isEnabled: false);
    }

    public void UnMuteAndEnableMic()
    {
        m_voiceChatBtnGrp.MuteMic(isMicMuted: false);
        m_voiceChatBtnGrp.EnableMic(isEnabled: true);
    }

    /// <summary>Lists the players, without bots and with the local player first.</summary>
    public void UpdatePlayerList(List<IPlayer>? players)
    {
        // Null leaves the rows as they are, whereas an empty list hides them.
        if (players == null || mShown == null) return;
        // True sorts before false, and the sort is stable: A, bot, me, B becomes me, A, B.
        var listed = players.Where(player => !BotIds.IsBot(player.Id)).OrderByDescending(player => player.IsMe).ToList();
        while (rowObjectList.Count < listed.Count)
        {
            var row = m_playerPrefabObject.Make(m_scrollGrid).Get<VoiceChatRowUI>()!;
            rowObjectList.Add(row);
        }
        // With five rows and three players, rows 0 to 2 are filled again and rows 3 and 4 are
        // hidden.
        for (int i = 0; i < rowObjectList.Count; i++)
        {
            if (i < listed.Count) rowObjectList[i].InitUI(Describe(listed[i]));
            else rowObjectList[i].HideUI();
        }
    }

    VoiceChatRowUIInitArgs Describe(IPlayer player)
    {
        // Uses the state of the row's own player, but the row ignores the result unless it is the
        // local player's.
        bool canTalk = mShown!.checkIfCanTalkFunc(player.IsAlive, player.IsSpectator);
        return new VoiceChatRowUIInitArgs(player, player.IsMe, canTalk, Voice.GetParticipant(player.Id))
        {
            // The toggle in the local player's row does the same as the microphone button below the rows.
            onMicToggleChanged = m_voiceChatBtnGrp.MuteMic,
            onMicTap = OnMicTap,
            onSpeakerToggleChanged = Voice.MuteSpeaker,
            getToggleSpriteFunc = GetToggleSprite,
            onAvatarTap = ShowProfile,
        };
    }

    Sprite GetToggleSprite(bool isMe, bool isMuted)
    {
        if (isMe) return isMuted ? m_micOff : m_micOn;
        return isMuted ? m_speakerOff : m_speakerOn;
    }

    /// <summary>
    /// Reads mShown at the time of the tap, so the handler comes from the latest InitUI.
    /// </summary>
    void OnMicTap() => mShown?.voiceChatButtonGrpInitArgs.onMicTap?.Invoke();

    void ShowProfile(IPlayer player)
    {
        Hide();
        // The row ignores avatar taps on the local player, so the profile is another player's.
        var info = new PlayerProfileInfo(isMyPlayer: false, player, game: null);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(info, (player as GamePlayer)?.Actor);
    }

    /// <summary>
    /// A hidden row keeps its last player's id, so it must be skipped. Null means that the player
    /// has no visible row, and callers then ignore the event.
    /// </summary>
    VoiceChatRowUI? Find(string playerId) => rowObjectList.Find(row => row.Node.Active && row.GetPlayerId() == playerId);

    void OnUserMuted(string channelId, string playerId, bool isMuted, bool isLocalMuted) => Find(playerId)?.ShowPlayerRemoteMuteStatus(isMuted);
    // Whether somebody can talk only matters in the local player's own row, so the local player's state is enough.
    void OnUserJoined(string channelId, IVoiceChannelParticipant participant) =>
        Find(participant.GetPlayerId())?.UpdateUI(participant, Voice.CheckIfCanTalk(Voice.IsAlive, Voice.IsSpectator));
    /// <summary>
    /// The row stays in place, half transparent, until the next UpdatePlayerList.
    /// </summary>
    void OnUserLeft(string channelId, string playerId) => Find(playerId)?.DisableRow();
    /// <summary>
    /// An energy above 0 makes the figure dance, and 0 returns it to its idle or muted clip.
    /// </summary>
    void OnEnergyChanged(string channelId, string playerId, float audioEnergy) => Find(playerId)?.SetAudioEnergy(audioEnergy);
}

using Protocol.Rooms;
using QZ.VoiceChat;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The old wireless in which all players of the voice channel stand.</summary>
public sealed class VoiceChatUI : QZAbstractGameScreen
{
    [Field] Label m_headerLabel = null!;
    [Field] Label m_descLabel = null!;
    [Field] VoiceChatButtonGrp m_voiceChatBtnGrp = null!;
    [Field] Node m_scrollGrid = null!;
    [Field] Template m_playerPrefabObject = null!;
    [Field] Button mClose = null!;

    readonly List<VoiceChatRowUI> rowObjectList = [];

    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;

    protected override void OnCreated() => mClose.Tapped += Hide;

    protected override void OnEnabled()
    {
        Voice.OnVoiceChannelUserMuted += OnUserMuted;
        Voice.OnVoiceChannelUserJoined += OnUserJoined;
        Voice.OnVoiceChannelUserLeft += OnUserLeft;
        Voice.OnVoiceChannelAudioEnergyChanged += OnEnergyChanged;
    }

    protected override void OnDisabled()
    {
        Voice.OnVoiceChannelUserMuted -= OnUserMuted;
        Voice.OnVoiceChannelUserJoined -= OnUserJoined;
        Voice.OnVoiceChannelUserLeft -= OnUserLeft;
        Voice.OnVoiceChannelAudioEnergyChanged -= OnEnergyChanged;
    }

    public void InitButtons(Action<bool> onMicMuteChanged, Action<bool> onSpeakerMuteChanged) => m_voiceChatBtnGrp.Init(onMicMuteChanged, onSpeakerMuteChanged);

    public void InitUI(List<IPlayer>? players, VoiceChatSettingsConfig? config, VoiceChatButtonGrpInitArgs args)
    {
        m_headerLabel.Text = $"{AUDIO_SETTING} : {config?.NameLocalized}".ToUpperInvariant();
        m_descLabel.Text = (config?.DescLocalized ?? "").ToUpperInvariant();
        UpdatePlayerList(players);
        UpdateAudioButtons(args);
        Show(true);
    }

    public void UpdateAudioButtons(VoiceChatButtonGrpInitArgs args) => m_voiceChatBtnGrp.UpdateAudioButtons(args);

    /// <summary>The player himself stands first.</summary>
    public void UpdatePlayerList(List<IPlayer>? players)
    {
        if (players == null) return;
        var people = players.Where(player => !GamePeople.IsOne(player.Id)).OrderByDescending(IsMe).ToList();
        while (rowObjectList.Count < people.Count)
        {
            var row = m_playerPrefabObject.Make(m_scrollGrid).Get<VoiceChatRowUI>()!;
            (row.onToggleChanged, row.onAvatarTap) = (OnRowToggled, ShowProfile);
            rowObjectList.Add(row);
        }
        for (int i = 0; i < rowObjectList.Count; i++)
        {
            if (i < people.Count) rowObjectList[i].InitUI(
                people[i], IsMe(people[i]), Voice.CheckIfCanTalk(people[i].IsAlive, people[i].IsSpectator), Voice.GetParticipant(people[i].Id));
            else rowObjectList[i].Node.Active = false;
        }
    }

    static bool IsMe(IPlayer player) => player.Id == VLSDKManager.PlayerId;

    static void OnRowToggled(IPlayer player, bool isMuted)
    {
        if (IsMe(player)) VoiceChatUIManager.GetInstance()?.OnMicToggleChanged(isMuted);
        else Voice.MuteSpeaker(player.Id, isMuted);
    }

    void ShowProfile(IPlayer player)
    {
        Hide();
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(false, player, null), (player as GamePlayer)?.Actor);
    }

    VoiceChatRowUI? Find(string playerId) => rowObjectList.Find(row => row.Node.Active && row.GetPlayerId() == playerId);

    void OnUserMuted(string channelId, string playerId, bool isMuted, bool isLocalMuted) => Find(playerId)?.SetMicIndicatorState(isMuted);
    void OnUserJoined(string channelId, IVoiceChannelParticipant participant) =>
        Find(participant.GetPlayerId())?.UpdateUI(participant, Voice.CheckIfCanTalk(Voice.IsAlive, Voice.IsSpectator));
    void OnUserLeft(string channelId, string playerId) => Find(playerId)?.UpdateUI(null, false);
    void OnEnergyChanged(string channelId, string playerId, float audioEnergy) => Find(playerId)?.SetAudioEnergy(audioEnergy);
}

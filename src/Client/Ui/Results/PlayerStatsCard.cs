using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>A player as he came out of the match, with the way to become his friend.</summary>
public class PlayerStatsCard : PoolableGridCellView
{
    const int kLongestName = 14;
    static readonly Color sMine = Color.Parse("#DDFFB8")!.Value;

    [Field] Panel mCard = null!;
    [Field] protected Label mPlayerName = null!;
    [Field] Label mPlayerShortId = null!;
    [Field] Button m_profileBtn = null!;
    [Field] Label txtKillCount = null!;
    [Field] Node mKill = null!;
    [Field] Node m_crownImg = null!;
    [Field] Node m_leftorDisconnectedIcon = null!;
    [Field] Image PlayerImage = null!;
    [Field] Button m_actionBtn = null!;
    [Field] Image mActionIcon = null!;

    IPlayer? mCurrentPlayer;
    VLUser? user;

    static VLRequestManager Requests => VLRequestManager.Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_actionBtn.Tapped += OnActionButtonClicked;
        m_profileBtn.Tapped += OnAvatarClicked;
    }

    protected override void OnEnabled()
    {
        Requests.OnNewRequestReceived += OnRequest;
        Requests.OnNewRequestSent += OnRequest;
        Requests.OnRequestResponseReceived += OnAnswer;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
    }

    protected override void OnDisabled()
    {
        Requests.OnNewRequestReceived -= OnRequest;
        Requests.OnNewRequestSent -= OnRequest;
        Requests.OnRequestResponseReceived -= OnAnswer;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;
    }

    public virtual void InitializePlayerCard(PlayerStatsDetails told)
    {
        mCurrentPlayer = told.Player;
        bool isMe = IsMyPlayer();
        var actor = GameManager.GetInstance().GameData.State.GetActorPlayerSEId(told.Player.Id);
        string name = actor.Avatar()?.DisplayName ?? told.Player.PlayerAvatar?.DisplayName ?? "";
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(name, kLongestName));
        mPlayerShortId.Text = told.Player.ShortId is { Length: > 0 } shortId ? $"#{shortId}" : "";
        m_profileBtn.Interactable = !isMe && UIManager.Exists(ScreenId.PlayerProfileScreenId.name);
        mPlayerName.Color = isMe ? sMine : Color.White;
        mCard.Style = told.IsMvp ? "primary" : SquadOf(told) == "sR" ? "danger" : "secondary";
        m_leftorDisconnectedIcon.Active = told.Player.InGameStatus == PlayerInGameStatus.LEFT;
        mKill.Active = actor.GetPlayerStats() is not null;
        txtKillCount.Text = $"{actor.GetPlayerStats()?.totalKill ?? 0}";
        m_crownImg.Active = told.IsMvp;
        if (actor.GetHeroData()?.GetPlayerHero()?.HeroAvatar is { } look) PlayerImage.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
        SetFriendRequestBtnUI();
    }

    protected static string? SquadOf(PlayerStatsDetails told) =>
        told.MySquadId ?? GameManager.GetInstance().GameData.State.GetActorPlayerSEId(told.Player.Id).PlayerIds()?.SquadId;

    public bool IsMyPlayer() => mCurrentPlayer?.Id == VLSDKManager.PlayerId;

    void SetFriendRequestBtnUI() => SetFriendButton(mCurrentPlayer is { } player ? Friendship.With(player.Id) : PlayerAsFriendState.eMe);

    public void SetFriendButton(PlayerAsFriendState state)
    {
        m_actionBtn.Node.Active = state is not (PlayerAsFriendState.eMe or PlayerAsFriendState.eFriend);
        m_actionBtn.Interactable = state != PlayerAsFriendState.eRequestSent;
        mActionIcon.Sprite = Content.Get<Sprite>(state switch
        {
            PlayerAsFriendState.eRequestSent => "friend_sent",
            PlayerAsFriendState.eRequestRecieved => "friend_accept",
            _ => "friend_add",
        });
    }

    void OnPlayerAvatarChanged()
    {
        if (IsMyPlayer() && GameManager.GetInstance().CurrentHero?.HeroAvatar is { } look)
            PlayerImage.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
    }

    void OnAvatarClicked()
    {
        if (mCurrentPlayer is not { } player || GameManager.GetInstance().GameData.GetCurrentGamePlayer() is not { IsSpectator: false }) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(false, player, null));
    }

    void OnActionButtonClicked()
    {
        if (mCurrentPlayer is not { } player) return;
        QZUIManager.CheckAndShowUnblockUserConfirmation(player.Id, mayGoOn =>
        {
            if (!mayGoOn || !this.IsAlive() || mCurrentPlayer != player) return;
            var state = Friendship.With(player.Id);
            if (state == PlayerAsFriendState.eRequestRecieved) OnAcceptRequestBtnClicked(player);
            else if (state == PlayerAsFriendState.eAddFriend) OnAddFriendButtonClicked(player);
        });
    }

    void OnAddFriendButtonClicked(IPlayer player)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        m_actionBtn.Interactable = false;
        user = new VLUser { playerId = player.Id, displayName = player.PlayerAvatar?.DisplayName ?? "" };
        Friendship.Ask(user, EventLocation.Game_Stat_Screen, state => ShowAnswer(player, state));
    }

    void OnAcceptRequestBtnClicked(IPlayer player)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Friendship.Accept(player.Id, EventLocation.Game_Stat_Screen, state => ShowAnswer(player, state));
    }

    /// <summary>The cell may show somebody else by now.</summary>
    void ShowAnswer(IPlayer player, PlayerAsFriendState state)
    {
        if (this.IsAlive() && mCurrentPlayer == player) SetFriendButton(state);
    }

    void OnRequest(VLRequest request)
    {
        if (mCurrentPlayer is { } player && (request.data.senderId == player.Id || request.ReceiverId == player.Id)) SetFriendRequestBtnUI();
    }

    void OnAnswer(VLRequest request, bool didAccept) => OnRequest(request);
}

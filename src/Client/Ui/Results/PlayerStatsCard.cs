/*
 * Fills a result card from one PlayerStatsDetails and keeps it current while it is enabled.
 * InitializePlayerCard stores the player in mCurrentPlayer and then sets the texts, images and
 * friend button. From then on, events about replays, levels, friend requests and the local avatar
 * are matched against that stored player and refresh just the part concerned. Presses on the
 * friend button go through a confirmation to Friendship, whose answer comes back by callback. As a
 * card can be given another player meanwhile, callbacks check mCurrentPlayer again before they
 * touch the card.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Result card of a player, shaped like a ticket in the colour of the player or squad. Has a button to become friends.</summary>
public class PlayerStatsCard : PoolableGridCellView
{
    const int kMaxNameLength = 14;
    /// <summary>
    /// Seconds. The card at dataIndex 0 starts to flip after 0.3, the one at index 5 after 0.3 +
    /// 0.03 * 5 = 0.45. A flip takes 0.25, so neighbouring flips overlap and run over the grid as a
    /// wave.
    /// </summary>
    const float kFirstFlipDelay = 0.3f, kFlipInterval = 0.03f, kFlipTime = 0.25f;

    static readonly Color sMyNameColor = Color.Parse("#43A20F")!.Value, sNameColor = Color.Parse("#273559")!.Value,
        sMyRingColor = Color.Parse("#8BE04E")!.Value, sMvpRingColor = Color.Parse("#FFC900")!.Value;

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
    [Field] Image mStub = null!;
    /// <summary>Ring around the cards of the local player and the MVP.</summary>
    [Field] Image mRing = null!;
    /// <summary>
    /// The nullable parts from here on are optional in a card's layout. The methods that fill them
    /// do nothing if they are missing.
    /// </summary>
    [Field] Label? m_scoreText;
    [Field] Label? m_rejoinText;
    [Field] Label? m_levelTxt;
    [Field] Label? mRole;
    [Field] Image? m_squadInsignia;

    /// <summary>
    /// Null until InitializePlayerCard has run. Decides which events concern this card.
    /// </summary>
    IPlayer? mCurrentPlayer;

    static VLRequestManager Requests => VLRequestManager.Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_actionBtn.Tapped += OnActionButtonClicked;
        m_profileBtn.Tapped += OnAvatarClicked;
    }

    /// <summary>Flips the card over, a moment after the card before it.</summary>
    protected override void OnFirstFrame()
    {
        // The flag is kept in the data and not in the card, so the flip isn't repeated when the
        // same details are shown again by another cell.
        if (GetData() is not PlayerStatsDetails { WasShown: false } details) return;
        details.WasShown = true;
        // With no width the card can't be seen until its delay is over, and then it unfolds
        // sideways.
        Node.Scale = new(0, 1);
        Node.ScaleTo(1, 1, kFlipTime).After(kFirstFlipDelay + kFlipInterval * dataIndex).With(Ease.OutBack);
    }

    protected override void OnEnabled()
    {
        // Each handler added here needs its counterpart in OnDisabled. Otherwise these shared
        // managers would go on calling a disabled card, and call it twice once it is enabled
        // again.
        GameManager.GetInstance().RaiseEvent += ListenToEvents;
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        Requests.OnNewRequestReceived += OnRequest;
        Requests.OnNewRequestSent += OnRequest;
        Requests.OnRequestResponseReceived += OnAnswer;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
    }

    protected override void OnDisabled()
    {
        GameManager.GetInstance().RaiseEvent -= ListenToEvents;
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        Requests.OnNewRequestReceived -= OnRequest;
        Requests.OnNewRequestSent -= OnRequest;
        Requests.OnRequestResponseReceived -= OnAnswer;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;
    }

    public virtual void InitializePlayerCard(PlayerStatsDetails details)
    {
        // Has to come first: IsMyPlayer, SetLevel and SetFriendRequestBtnUI read this field and
        // not the details.
        mCurrentPlayer = details.Player;
        bool isMe = IsMyPlayer();
        var look = details.Look;
        // Shortened before it is escaped, so that the cut can't split an escape sequence and added
        // characters don't count towards the 14.
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(look.Name, kMaxNameLength));
        string playerId = details.Player.ShortId is { Length: > 0 } shortId ? $"#{shortId}" : "";
        // The reason why the MVP was best takes the place of the id. An MVP without a reason shows
        // the id like anybody else.
        mPlayerShortId.Text = details.IsMvp && look.WhyBest.Length > 0 ? look.WhyBest : playerId;
        m_profileBtn.Interactable = !isMe;
        mPlayerName.Color = isMe ? sMyNameColor : sNameColor;
        mRing.Node.Active = isMe || details.IsMvp;
        // A local player who is also the MVP gets the ring colour of the local player.
        mRing.Color = isMe ? sMyRingColor : sMvpRingColor;
        m_leftorDisconnectedIcon.Active = details.Player.InGameStatus == PlayerInGameStatus.LEFT;
        bool countsKills = look.Kills is not null;
        mKill.Active = countsKills;
        txtKillCount.Text = $"{look.Kills}";
        // The crown is for the MVP where kills are counted, and elsewhere for the first in the ranking.
        m_crownImg.Active = countsKills ? details.IsMvp : details.PlayerIndex == 0;
        SetLevel();
        // Must run before SetReplayed, which checks whether the score is visible.
        SetScoreInfo(details.PlayerScore);
        SetSquadInsignia(details.MySquadId);
        // In an actor-component room the player's actor stores this, in a classic room the player itself.
        bool wantsToReplay = GameManager.GetInstance().GameData.State.GetActorPlayerSEId(details.Player.Id).IsReplay()
            || details.Player is Player { WantsToReplay: true };
        SetReplayed(wantsToReplay);
        mStub.Color = look.CardColor;
        SetRole(look.Role);
        if (look.Face is { } face) PlayerImage.Sprite = face;
        SetFriendRequestBtnUI();
    }

    /// <summary>
    /// Shows the level, which is saved from 0 but displayed from 1. The room sends the new level of other players once they have been rewarded.
    /// </summary>
    void SetLevel()
    {
        if (mCurrentPlayer is not { } player) return;
        var known = GameManager.GetInstance().GameData.Game?.FindPlayer(player.Id) ?? player;
        // The local level comes from the player's own stats, others' from the game's record of the
        // player if it has one. An unknown level counts as 0 and is displayed as 1.
        int level = player.IsMe ? ProfileStats.Mine.GetPlayerLevel() : known.PlayerGameDetails?.GetLevel() ?? 0;
        m_levelTxt?.Text = $"{level + 1}";
    }

    void SetRole((string Name, Color Color)? role)
    {
        if (mRole == null) return;
        mRole.Node.Active = role != null;
        mRole.Text = role?.Name ?? "";
        mRole.Color = role?.Color ?? Color.White;
    }

    void SetScoreInfo(int? playerScore)
    {
        if (m_scoreText == null) return;
        // A score of 250 appears as SCORE and 250, a score of -1 as a bare 0. Null hides the
        // label; the comparison below is false for null, so it causes no error.
        m_scoreText.Node.Active = playerScore != null;
        // -1 stands for a player without a score.
        m_scoreText.Text = playerScore < 0 ? "0" : $"{QZ_UI_Screen_Strings.SCORE} {playerScore}";
    }

    void SetSquadInsignia(string? squadId)
    {
        if (m_squadInsignia == null) return;
        m_squadInsignia.Node.Active = squadId is Ids.SQUADG or Ids.SQUADO or Ids.SQUADB or Ids.SQUADP;
        // The sprite's name is built from the id, so it is only loaded for the four squads
        // accepted above.
        if (m_squadInsignia.Node.Active) m_squadInsignia.Sprite = Content.Get<Sprite>($"squad_{squadId}");
    }

    /// <summary>Shows in place of the player's id that they want another match. Cards with a score don't show it.</summary>
    void SetReplayed(bool wantsToReplay)
    {
        if (m_rejoinText == null) return;
        // A layout without a score label counts as one without a visible score, so the wish can be
        // shown there.
        m_rejoinText.Node.Active = wantsToReplay && m_scoreText is not { Node.Active: true };
        mPlayerShortId.Node.Active = !m_rejoinText.Node.Active;
    }

    public bool IsMyPlayer() => mCurrentPlayer is { IsMe: true };

    /// <summary>
    /// Without a player the state is eMe, which hides the button.
    /// </summary>
    void SetFriendRequestBtnUI() => SetFriendButton(mCurrentPlayer is { } player ? Friendship.StateWith(player.Id) : PlayerAsFriendState.eMe);

    /// <summary>
    /// Hides the button for the local player and for friends. A sent request leaves it visible but
    /// disabled, and a received one turns it into a button to accept.
    /// </summary>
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
        // The event doesn't say whose avatar changed; it is taken to be the local player's, so
        // other cards ignore it.
        if (IsMyPlayer() && GameManager.GetInstance().CurrentHero?.HeroAvatar is { } look)
            PlayerImage.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
    }

    void OnAvatarClicked() => ShowProfile(mCurrentPlayer);

    /// <summary>Opens the profile of a player, unless the local player is a spectator.</summary>
    internal static void ShowProfile(IPlayer? player)
    {
        // The pattern also fails if there is no current game player, so no profile opens then
        // either.
        if (player is null || GameManager.GetInstance().GameData.GetCurrentGamePlayer() is not { IsSpectator: false }) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(isMyPlayer: false, player, game: null));
    }

    void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        // This event can only switch the wish on. It is taken back through OnActorCompUpdated,
        // which passes on the actor's present value.
        if (gameEvent is PlayerWantsToReplayEvent wants && wants.Id == mCurrentPlayer?.Id) SetReplayed(wantsToReplay: true);
        if (gameEvent is PlayerProfileUpdatedEvent changed && changed.Id == mCurrentPlayer?.Id) SetLevel();
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.Actor.PlayerIds()?.SEId != mCurrentPlayer?.Id) return;
        if (e.CompUpdated.Type == Types.REPLAY) SetReplayed(e.Actor.IsReplay());
        if (e.CompUpdated.Type == Types.PLAYERGAME) SetLevel();
    }

    void OnActionButtonClicked()
    {
        if (mCurrentPlayer is not { } player) return;
        QZUIManager.CheckAndShowUnblockUserConfirmation(player.Id, mayGoOn =>
        {
            // The answer may come after the card was destroyed or given to another player. Going
            // on then would send a request for somebody whom the card no longer shows.
            if (!mayGoOn || !this.IsAlive() || mCurrentPlayer != player) return;
            // Read only now, since the state may have changed while the confirmation was open. In
            // states other than the two below, nothing happens.
            var state = Friendship.StateWith(player.Id);
            if (state == PlayerAsFriendState.eRequestRecieved) OnAcceptRequestBtnClicked(player);
            else if (state == PlayerAsFriendState.eAddFriend) OnAddFriendButtonClicked(player);
        });
    }

    void OnAddFriendButtonClicked(IPlayer player)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        // Blocks a second press while the request is under way. SetFriendButton decides anew once
        // the answer arrives.
        m_actionBtn.Interactable = false;
        var user = new VLUser { playerId = player.Id, displayName = player.PlayerAvatar?.DisplayName ?? "" };
        Friendship.SendRequest(user, EventLocation.Game_Stat_Screen, state => ShowAnswer(player, state));
    }

    void OnAcceptRequestBtnClicked(IPlayer player)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Friendship.Accept(player.Id, EventLocation.Game_Stat_Screen, state => ShowAnswer(player, state));
    }

    /// <summary>Updates the friend button, unless the card shows another player by now.</summary>
    void ShowAnswer(IPlayer player, PlayerAsFriendState state)
    {
        if (this.IsAlive() && mCurrentPlayer == player) SetFriendButton(state);
    }

    void OnRequest(VLRequest request)
    {
        // The player can be on either side of the request. The request only triggers the refresh;
        // the state itself is asked from Friendship again.
        if (mCurrentPlayer is { } player && (request.data.senderId == player.Id || request.ReceiverId == player.Id)) SetFriendRequestBtnUI();
    }

    /// <summary>
    /// The outcome isn't needed, because OnRequest looks up the resulting state.
    /// </summary>
    void OnAnswer(VLRequest request, bool didAccept) => OnRequest(request);
}

using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.Core;

namespace QZ.UI.Friends;

/// <summary>An invitation to a game, printed as an entrance ticket.</summary>
public sealed class GameRequestCellView : BaseCellView
{
    const float kTear = 0.3f, kFall = 220;

    [Field] Label mWho = null!, mMode = null!, mMap = null!;

    // a small card has none of these
    [Field] Label? mShortId, mTime;
    [Field] Button? m_avatarBtn;
    [Field] Image? m_friendIcon, mMapBg, mMapIcon;
    [Field] Node? mMapHolder;
    [Field] Button mAccept = null!, mDecline = null!;
    [Field] Node mStub = null!;

    RequestRowData? mRequest;
    Action<bool>? mResponse;
    bool mIsAnswering;

    protected override void OnCreated()
    {
        mAccept.Tapped += OnAcceptBtnTapped;
        mDecline.Tapped += OnDeclineBtnTapped;
        if (m_avatarBtn != null) m_avatarBtn.Tapped += OnAvatarClicked;
    }

    /// <param name="response">Hears true when the player goes there.</param>
    /// <param name="isFirst">Its button stands out.</param>
    public void SetData(RequestRowData request, Action<bool> response, bool isFirst)
    {
        SetData(request);
        (mRequest, mResponse, mIsAnswering) = (request, response, false);
        Tween.StopAll(mStub);
        (mStub.Rect!.Position, mStub.Angle) = (mStub.Rect.Position with { Y = 0 }, 0);
        var room = VLDeeplinkData.FromJSONString(request.DeeplinkJson).AdditionalData is { } more ? new DeeplinkGameData(more) : null;
        mWho.Text = Label.Escape(ScriptLocalization.Format("{0} sent a game request!", request.DisplayName));
        mShortId?.Text = request.ShortId == "" ? "" : "#" + request.ShortId;
        mTime?.Text = Util.GetRelativeTimeString(VLSDKManager.OnThisClock(request.RequestTimeStamp), true);
        mMode.Text = room == null ? "" : GetModeNameForGameRequest(room).ToUpperInvariant();
        string place = room == null ? "" : SceneLoadingScreen.NameOf(room.map);
        // some events have the name of the only place where they are played
        mMap.Text = place == mMode.Text ? "" : place;
        mAccept.Style = isFirst ? "primary-ring" : "primary";
        SetPlayerAvatar();
        if (room is { eventId.Length: > 0 }) SetGameMapInfo(room.eventId).Forget();
    }

    public static string GetModeNameForGameRequest(DeeplinkGameData room) =>
        GameManager.GetMatchName(room.eventId, room.mode == GameMode.NONE ? ClassicChoices.kUsualMode : room.mode, room.map);

    void SetPlayerAvatar()
    {
        ShowEvent(false);
        var hero = mRequest?.GameDetails is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : null;
        IconManager.Instance.SetHeroIcon(m_friendIcon, hero?.Configuration.HeroName ?? "", true);
    }

    async Task SetGameMapInfo(string eventId)
    {
        var asked = mRequest;
        var events = GameEventManager.GetInstance() is { } manager ? await manager.FetchGameEventsAndDetails(true).For(this) : null;
        if (asked != mRequest || events?.Find(entry => entry.eventEntry?.Id == eventId)?.eventCustomData is not { } look) return;
        ShowEvent(true);
        IconManager.Instance.DownloadAndSetIconSprite(look.smallTileBGImg, mMapBg);
        IconManager.Instance.DownloadAndSetIconSprite(look.ModeIcon, mMapIcon);
    }

    void ShowEvent(bool isEvent)
    {
        mMapHolder?.Active = isEvent;
        m_avatarBtn?.Node.Active = !isEvent;
    }

    /// <summary>Who would rather not unblock his host can still decline.</summary>
    void OnAcceptBtnTapped()
    {
        if (mRequest is not { } request || mIsAnswering) return;
        QZUIManager.CheckAndShowUnblockUserConfirmation(request.FriendId, mayGoOn =>
        {
            if (mayGoOn && !mIsAnswering) Accept(request);
        });
    }

    void Accept(RequestRowData request)
    {
        mIsAnswering = true;
        InAppNotificationHandler.AcceptRequest(request.FriendId, accepted =>
        {
            mIsAnswering = false;
            mResponse?.Invoke(accepted != null);
            if (accepted == null) return;
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Inbox);
            InAppNotificationHandler.JoinLobbyViaDeeplinkJson(accepted.data.dataAsJson, request.FriendId);
        }, EventLocation.Inbox_Screen);
    }

    void OnDeclineBtnTapped()
    {
        if (mRequest is not { } request || mIsAnswering) return;
        mIsAnswering = true;
        VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.RequestSignature, request.RequestType, VLSDKManager.PlayerId, answer =>
        {
            mIsAnswering = false;
            if (!answer.IsSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            if (!answer.IsSuccess || !this.IsAlive() || request != mRequest) return;
            QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
            mStub.TurnTo(-12, kTear);
            mStub.Rect!.SlideTo(null, -kFall, kTear).With(Ease.InQuad).OnEnd(() => mResponse?.Invoke(false));
        });
    }

    void OnAvatarClicked()
    {
        if (mRequest is not { } request) return;
        VLUser user = VLFriendManager.Instance.GetOstraFriendWithId(request.FriendId)
            ?? VLUser.GetUser(request.FriendId, request.DisplayName, "", 0, OnlineStatus.InGame);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(user, false, request.Avatar, null, user.gameDetails ?? request.GameDetails));
    }
}

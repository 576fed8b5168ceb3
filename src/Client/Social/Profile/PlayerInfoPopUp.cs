namespace Client;

/// <summary>A small card about another player: how he looks, and which friends he shares with the player. A friend can be let go here.</summary>
public sealed class PlayerInfoPopUp : PopUp
{
    /// <summary>Seconds after which the card shows without the friends in common.</summary>
    const float kWaits = 1;

    [Field] Button m_closeBtn = null!;
    [Field] FadeGroup mCard = null!;
    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Label mName = null!, mHeader = null!;
    [Field] FriendOnlineStatus mOnlineStatus = null!;
    [Field] Node mNoMutualFriend = null!;
    [Field] Button mRemoveBtn = null!, mYesBtn = null!, mNoBtn = null!;
    [Field] Node mConfirmation = null!;
    [Field] List<BasePlayerInfoView> mMutualFriends = [];

    Action? OnRemoveBtnTapped;
    string mPlayerId = "";

    /// <param name="onRemoveBtnTapped">Called when he is no friend any more.</param>
    public static void Open(FriendInfo friend, IPlayerProfileInfo profile, Action? onRemoveBtnTapped) =>
        UIManager.Instance.QueuePush(ScreenId.PlayerInfoPopUpId, new() { ["info"] = friend, ["Playerinfo"] = profile, ["act"] = onRemoveBtnTapped });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Close;
        mRemoveBtn.Tapped += OnRemoveBtnTap;
        mNoBtn.Tapped += OnNoConfirmBtnClick;
        mYesBtn.Tapped += OnYesConfirmBtnClick;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("act", out OnRemoveBtnTapped);
        ShowPlayerInfoPopUp(data.Get<FriendInfo>("info")!, data.Get<IPlayerProfileInfo>("Playerinfo"));
    }

    public override void OnPop() => PopFinished();

    void ShowPlayerInfoPopUp(FriendInfo info, IPlayerProfileInfo? profile)
    {
        mPlayerId = info.PlayerId;
        mCard.Alpha = 0;
        mName.Text = Label.Escape(info.DisplayName);
        VLFriend? friend = VLFriendManager.Instance.GetOstraFriendWithId(mPlayerId);
        Ask(false);
        mRemoveBtn.Node.Active = friend != null;
        mOnlineStatus.SetOnlineStatusInUI(friend != null, friend?.CurrOnlineStatus ?? OnlineStatus.Offline, friend?.LastSignInTime ?? 0);
        var hero = profile?.PlayerGame is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : info.Avatar?.GetPlayerHero();
        AvatarManager.Instance.ShowHero(hero, mPlayerAvatar, "idle", true).Forget();
        Schedule(RefreshMainBgHeight, kWaits);
        ShowMutualFriends([]);
        SetContextInfo(RefreshMainBgHeight);
    }

    void SetContextInfo(Action onDataFetched) => VLRequestManager.Instance.GetMutualFriendsAndGamesPlayedContext(mPlayerId, (mutual, _) =>
    {
        if (!this.IsAlive()) return;
        ShowMutualFriends(mutual ?? []);
        onDataFetched();
    });

    /// <summary>The card is seen only with all that it has to tell.</summary>
    void RefreshMainBgHeight()
    {
        Unschedule(RefreshMainBgHeight);
        mCard.FadeTo(1, 0.1f);
    }

    /// <summary>The last slot stands for all that have none of their own.</summary>
    void ShowMutualFriends(List<VLMutualFriendContext> mutual)
    {
        mHeader.Text = mutual.Count > 1 ? ScriptLocalization.Format("MUTUAL_FRIEND_COUNT", mutual.Count) : QZ_UI_Screen_Strings.MUTUAL_FRIEND;
        mNoMutualFriend.Active = mutual.Count == 0;
        int last = mMutualFriends.Count - 1;
        for (int i = 0; i < mMutualFriends.Count; i++)
        {
            mMutualFriends[i].Node.Active = i < mutual.Count;
            if (i >= mutual.Count) continue;
            bool isSummary = i == last && mutual.Count > mMutualFriends.Count;
            mMutualFriends[i].Initialize(mutual[i], isSummary ? "+" + ScriptLocalization.Format("MORE_COUNT", mutual.Count - last) : null);
        }
    }

    void OnRemoveBtnTap() => Ask(true);
    void OnNoConfirmBtnClick() => Ask(false);

    void OnYesConfirmBtnClick()
    {
        OnRemoveBtnTapped?.Invoke();
        Close();
    }

    void Ask(bool isAsking) => (mConfirmation.Active, mRemoveBtn.Node.Active) = (isAsking, !isAsking);

    void Close() => UIManager.Instance.CloseScreen(id);
}

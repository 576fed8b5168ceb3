namespace Client;

/// <summary>Popup about another player, with their avatar and mutual friends. A friend can be removed here.</summary>
public sealed class PlayerInfoPopUp : PopUp
{
    /// <summary>Seconds after which the popup appears even without the mutual friends.</summary>
    const float kMaxWait = 1;

    [Field] Button m_closeBtn = null!;
    [Field] FadeGroup mCard = null!;
    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Label mName = null!, mHeader = null!;
    [Field] FriendOnlineStatus mOnlineStatus = null!;
    [Field] Node mNoMutualFriend = null!;
    [Field] Button mRemoveBtn = null!, mYesBtn = null!, mNoBtn = null!;
    [Field] Node mConfirmation = null!;
    [Field] List<BasePlayerInfoView> mMutualFriends = [];

    /// <summary>Removes the friend. Called when the player has confirmed the removal; <see cref="OnRemoveBtnTap"/> only asks for the confirmation.</summary>
    Action? OnRemoveBtnTapped;
    string mPlayerId = "";

    /// <param name="onRemoveBtnTapped">Called when the player confirms that the friend is to be removed.</param>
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
        ShowConfirmation(isAsking: false);
        // ShowConfirmation has shown this button, but only friends can be removed.
        mRemoveBtn.Node.Active = friend != null;
        mOnlineStatus.SetOnlineStatusInUI(shouldShow: friend != null, friend?.CurrOnlineStatus ?? OnlineStatus.Offline, friend?.LastSignInTime ?? 0);
        var hero = profile?.PlayerGame is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : info.Avatar?.GetPlayerHero();
        AvatarManager.Instance.ShowHero(hero, mPlayerAvatar, "idle", loop: true).Forget();
        // The card appears with the mutual friends, or without them after kMaxWait. RefreshMainBgHeight shows it, and cancels the timer.
        Schedule(RefreshMainBgHeight, kMaxWait);
        ShowMutualFriends([]);
        SetContextInfo(onDataFetched: RefreshMainBgHeight);
    }

    /// <summary>Fetches the mutual friends and shows them.</summary>
    void SetContextInfo(Action onDataFetched) => VLRequestManager.Instance.GetMutualFriendsAndGamesPlayedContext(mPlayerId, (mutual, _) =>
    {
        if (!this.IsAlive()) return;
        ShowMutualFriends(mutual ?? []);
        onDataFetched();
    });

    /// <summary>Shows the card, which stays hidden until the mutual friends have arrived or <see cref="kMaxWait"/> is over.</summary>
    void RefreshMainBgHeight()
    {
        Unschedule(RefreshMainBgHeight);
        mCard.FadeTo(1, 0.1f);
    }

    /// <summary>Shows the mutual friends. If there are too many, the last slot stands for the rest.</summary>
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
            string? summary = isSummary ? "+" + ScriptLocalization.Format("MORE_COUNT", mutual.Count - last) : null;
            mMutualFriends[i].Initialize(mutual[i], summary);
        }
    }

    void OnRemoveBtnTap() => ShowConfirmation(isAsking: true);
    void OnNoConfirmBtnClick() => ShowConfirmation(isAsking: false);

    void OnYesConfirmBtnClick()
    {
        OnRemoveBtnTapped?.Invoke();
        Close();
    }

    void ShowConfirmation(bool isAsking)
    {
        mConfirmation.Active = isAsking;
        mRemoveBtn.Node.Active = !isAsking;
    }

    void Close() => UIManager.Instance.CloseScreen(id);
}

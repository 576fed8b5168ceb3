using Protocol.Rooms;

namespace Client;

/// <summary>A profile in sections: the player's own statistics and favourites, or another player's favourites and the actions for that player.</summary>
/// <remarks>Not in use: profiles are shown by <see cref="QZPlayerProfileScreen"/>.</remarks>
public sealed class QZPlayerProfileInfoView : PopUp
{
    [Field] Label mTitle = null!;
    [Field] Button mClose = null!;
    [Field] QZPlayerProfileStatsView mStats = null!;
    [Field] QZPlayerProfileFavouriteView mFavourites = null!;
    [Field] QZPlayerProfileActionButtonsRow mActions = null!;

    public override void OnSetup() => mClose.Tapped += () => UIManager.Instance.CloseScreen(id);

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.Get<IPlayerProfileInfo>("data") is { } info) LoadDataIntoScroll(info);
    }

    public override void OnPop() => PopFinished();

    void LoadDataIntoScroll(IPlayerProfileInfo info)
    {
        mTitle.Term = info.IsMyPlayer ? "MY_PROFILE" : "PLAYER_PROFILE";
        var sections = QZPlayerProfileInfoManager.GetPlayerProfileInfoSections(info.IsMyPlayer);
        mStats.Node.Active = sections.Contains(PlayerProfileInfoSection.ePlayerStats);
        mFavourites.Node.Active = sections.Contains(PlayerProfileInfoSection.ePlayerFav);
        mActions.Node.Active = sections.Contains(PlayerProfileInfoSection.ePlayerActions);
        mStats.InitializePlayerStatsInfos();
        mFavourites.InitializePlayerFavouriteInfos(info);
        if (mActions.Node.Active) mActions.Init(info);
    }
}

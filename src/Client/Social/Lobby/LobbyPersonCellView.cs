using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for rows about a player in the lobby, with hero, name and trophies. A tap on the picture opens the profile.</summary>
public abstract class LobbyPersonCellView : BaseCellView
{
    [Field] protected Label m_friendNameText = null!;
    [Field] protected Image m_friendIcon = null!;
    [Field] protected Button m_avatarBtn = null!;
    [Field] protected FriendOnlineStatus m_onlineState = null!;
    [Field] protected Button m_rowBtn = null!;
    [Field] protected Label m_trophyTxt = null!;

    protected PlayerRowData? mCurrentPlayer;
    protected VLUser? mCurrentUser;
    VLPlayerGame? playerGame;

    protected static GameManager Game => GameManager.GetInstance();
    protected string PlayerId => mCurrentPlayer?.Person.Id ?? "";

    protected override void OnCreated()
    {
        m_avatarBtn.Tapped += OnAvatarClicked;
        m_rowBtn.Tapped += OnRowClicked;
    }

    /// <summary>Shows a player. The data of the previous one is dropped, since cells are reused.</summary>
    public override void SetData(Data? data)
    {
        base.SetData(data);
        if (data is not PlayerRowData row) return;
        mCurrentPlayer = row;
        playerGame = null;
        string name = row.DisplayName;
        mCurrentUser = row.Friend ?? VLUser.GetUser(PlayerId, name, "", 0, OnlineStatus.InGame);
        m_friendNameText.Text = Label.Escape(name);
        m_trophyTxt.Text = row.Trophies.ToString(CultureInfo.InvariantCulture);
        OnlineStatus status = row.Friend is { IsOnline: true } friend ? friend.CurrOnlineStatus : OnlineStatus.Lobby;
        m_onlineState.SetOnlineStatusInUI(true, row.IsSpectator ? OnlineStatus.Spectating : status);
        IconManager.Instance.SetHeroIcon(m_friendIcon, Game.HeroManager?.BuildHeroConfigWithHeroId(row.HeroId)?.HeroName ?? "", true);
        SetRowUI();
    }

    protected abstract void SetRowUI();
    protected abstract void OnRowClicked();

    void SetPlayerDetails(Action<VLPlayerGame?> callback)
    {
        if (playerGame != null)
        {
            callback(playerGame);
            return;
        }
        string playerId = PlayerId;
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, 0, [playerId], answer =>
        {
            if (!this.IsAlive() || playerId != PlayerId) return;
            callback(playerGame = answer is { IsSuccess: true, Response: { } found } && found.TryGetValue(playerId, out var description)
                ? description.Player.PlayerGame
                : null);
        });
    }

    void OnAvatarClicked()
    {
        if (mCurrentPlayer is not { } player) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        SetPlayerDetails(record =>
        {
            var avatar = new Protocol.Rooms.Classic.Avatar { DisplayName = player.DisplayName, HeroId = player.HeroId };
            if (record != null) QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(
                new PlayerProfileInfo(mCurrentUser, false, avatar, null, record), player.Player);
        });
    }
}

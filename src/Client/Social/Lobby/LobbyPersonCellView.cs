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

    /// <summary>Shows a player. Drops the data of the player shown before, since cells are reused.</summary>
    public override void SetData(Data? data)
    {
        base.SetData(data);
        if (data is not PlayerRowData row) return;
        mCurrentPlayer = row;
        playerGame = null;
        string name = row.DisplayName;
        mCurrentUser = row.Friend ?? VLUser.GetUser(PlayerId, name, picUrl: "", lastSigninTime: 0, OnlineStatus.InGame);
        m_friendNameText.Text = Label.Escape(name);
        m_trophyTxt.Text = row.Trophies.ToString(CultureInfo.InvariantCulture);
        m_onlineState.SetOnlineStatusInUI(shouldShow: true, StatusOf(row));
        string heroName = Game.HeroManager?.BuildHeroConfigWithHeroId(row.HeroId)?.HeroName ?? "";
        IconManager.Instance.SetHeroIcon(m_friendIcon, heroName, isProfile: true);
        SetRowUI();
    }

    static OnlineStatus StatusOf(PlayerRowData row)
    {
        if (row.IsSpectator) return OnlineStatus.Spectating;
        return row.Friend is { IsOnline: true } friend ? friend.CurrOnlineStatus : OnlineStatus.Lobby;
    }

    protected abstract void SetRowUI();
    protected abstract void OnRowClicked();

    /// <summary>Passes the player's data to the callback, after fetching it if necessary; null if that has failed.</summary>
    void SetPlayerDetails(Action<VLPlayerGame?> callback)
    {
        if (playerGame != null)
        {
            callback(playerGame);
            return;
        }
        string playerId = PlayerId;
        // The server ignores the purpose.
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, purpose: 0, [playerId], answer =>
        {
            if (!this.IsAlive() || playerId != PlayerId) return;
            VLPlayerGame? fetched = null;
            if (answer is { IsSuccess: true, Response: { } found } && found.TryGetValue(playerId, out var description))
                fetched = description.Player.PlayerGame;
            playerGame = fetched;
            callback(fetched);
        });
    }

    void OnAvatarClicked()
    {
        if (mCurrentPlayer is not { } row) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        SetPlayerDetails(record =>
        {
            if (record == null) return;
            var avatar = new Protocol.Rooms.Classic.Avatar { DisplayName = row.DisplayName, HeroId = row.HeroId };
            // If "player" were set, the screen would look up the user itself, and replace mCurrentUser.
            var profile = new PlayerProfileInfo(mCurrentUser, isMyPlayer: false, avatar, player: null, record);
            QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(profile, row.Player);
        });
    }
}

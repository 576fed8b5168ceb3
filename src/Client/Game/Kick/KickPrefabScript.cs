using Protocol.Rooms;

namespace Client;

/// <summary>A player in the list of those who can be kicked.</summary>
public sealed class KickPrefabScript : Component
{
    [Field] Button mSelect = null!;
    [Field] Label mName = null!;
    [Field] PlayerIcon mIcon = null!;

    IPlayer? mPlayer;
    Action<IPlayer>? mTapped;

    protected override void OnCreated() => mSelect.Tapped += OnSelectBtnTap;

    /// <summary>Shows a player, and sets what a tap on the row calls.</summary>
    public void SetPlayerName(IPlayer player, Action<IPlayer> tapped)
    {
        mTapped = tapped;
        UpdateKickVote(player);
    }

    /// <summary>Shows the name and icon of a player.</summary>
    public void UpdateKickVote(IPlayer player)
    {
        mPlayer = player;
        mName.Text = Label.Escape(player.Name());
        mIcon.SetPlayerColor(player switch
        {
            GamePlayer inActorRoom => inActorRoom.Actor.Avatar()?.Color,
            Player inClassicRoom => inClassicRoom.Avatar?.Color,
            _ => null,
        });
    }

    public void Select() => mSelect.Style = "danger";
    public void UnSelect() => mSelect.Style = "menu";

    public void OnSelectBtnTap()
    {
        if (mPlayer is { } player) mTapped?.Invoke(player);
    }
}

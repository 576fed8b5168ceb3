using Protocol.Rooms;

namespace Client;

/// <summary>Somebody who could be sent away.</summary>
public sealed class KickPrefabScript : Component
{
    [Field] Button mSelect = null!;
    [Field] Label mName = null!;
    [Field] PlayerIcon mIcon = null!;

    IPlayer? mPlayer;
    Action<IPlayer>? mTapped;

    protected override void OnCreated() => mSelect.Tapped += OnSelectBtnTap;

    public void SetPlayerName(IPlayer player, Action<IPlayer> tapped)
    {
        mTapped = tapped;
        UpdateKickVote(player);
    }

    public void UpdateKickVote(IPlayer player)
    {
        mPlayer = player;
        var waiting = (player as GamePlayer)?.Actor.Avatar();
        mName.Text = Label.Escape(waiting?.DisplayName ?? player.PlayerAvatar?.DisplayName ?? "");
        mIcon.SetPlayerColor(waiting?.Color ?? (player as Player)?.Avatar?.Color);
    }

    public void Select() => mSelect.Style = "danger";
    public void UnSelect() => mSelect.Style = "menu";

    public void OnSelectBtnTap()
    {
        if (mPlayer is { } player) mTapped?.Invoke(player);
    }
}

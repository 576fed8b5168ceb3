/*
 * Shows one player as a row in the list of KickScreen, which binds it with SetPlayerName, gets the
 * player back through the callback on a tap, and keeps the choice itself, as Select only changes
 * the style.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Somebody who could be sent away.</summary>
public sealed class KickPrefabScript : Component
{
    [Field] Button mSelect = null!;
    [Field] Label mName = null!;

    IPlayer? mPlayer;
    Action<IPlayer>? mTapped;

    /// <summary>
    /// Added once and reads the fields at each tap, so a reused row reports its current player.
    /// </summary>
    protected override void OnCreated() => mSelect.Tapped += () =>
    {
        if (mPlayer is { } player) mTapped?.Invoke(player);
    };

    public void SetPlayerName(IPlayer player, Action<IPlayer> tapped)
    {
        (mPlayer, mTapped) = (player, tapped);
        mName.Text = Label.Escape(((player as GamePlayer)?.Actor.Avatar()?.DisplayName ?? player.PlayerAvatar?.DisplayName) ?? "");
    }

    public void Select(bool isSelected) => mSelect.Style = isSelected ? "danger" : "menu";
}

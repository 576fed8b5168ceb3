/*
 * Show and Hide both go through Set, which switches the avatar, the optional label and the name
 * bar of the PWInputController on the same node together.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The ghost of a spectator. It is hidden while the spectator follows a player.</summary>
public sealed class PumbleWarSpectatorScript : Component
{
    [Field] Label? txtPlayerName;
    [Field] public Skeleton Avatar = null!;

    public void Show() => Set(true);
    public void Hide() => Set(false);

    protected override void OnCreated()
    {
        if (Avatar.IsAlive()) PWDemoCharachterSwitcher.SetSpectatorSkin(Avatar);
    }

    protected override void OnFirstFrame()
    {
        // The label keeps its text unless the local player is a spectator.
        if (txtPlayerName is not null && GameManager.GetInstance().GameData.State.MyPlayer() is { } me && me.IsSpectator())
            txtPlayerName.Text = PlayerPresentation.NameOf(me);
    }

    void Set(bool shown)
    {
        // Hides by alpha, so the avatar's node stays active.
        Avatar.Alpha = shown ? PWDemoCharachterSwitcher.Ghost.SkinColor.A : 0;
        if (txtPlayerName is not null) txtPlayerName.Node.Active = shown;
        Node.Get<PWInputController>()?.ShowPlayerName(shown);
    }
}

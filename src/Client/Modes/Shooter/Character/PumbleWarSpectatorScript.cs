using Protocol.Rooms;

namespace Client;

/// <summary>The ghost of somebody who only watches; it hides while he follows a player.</summary>
public sealed class PumbleWarSpectatorScript : Component
{
    const float kSeeThrough = 0.8f;

    [Field] Label? txtPlayerName;
    [Field] public Skeleton Avatar = null!;

    public void Show() => Set(true);
    public void Hide() => Set(false);

    protected override void OnFirstFrame()
    {
        if (txtPlayerName is not null && GameManager.GetInstance().GameData.State.MyPlayer() is { } me && me.IsSpectator())
            txtPlayerName.Text = HeroCast.NameOf(me);
    }

    void Set(bool shown)
    {
        Avatar.Alpha = shown ? kSeeThrough : 0;
        if (txtPlayerName is not null) txtPlayerName.Node.Active = shown;
        Node.Get<PWInputController>()?.ShowPlayerName(shown);
    }
}

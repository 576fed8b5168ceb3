using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the role reveals of a family of modes: defines the panel, the header above it, the sound and the closing animation.</summary>
public abstract class RoleReveal
{
    /// <summary>Name of the template that is shown below the header.</summary>
    public abstract string Address { get; }

    [Sound] public virtual string Clip => "Reveal_Playground";

    /// <summary>Duration of the closing fade, and the delay before it, in seconds.</summary>
    public virtual (float Time, float After) Closing => (0.5f, 0.5f);

    /// <summary>Starts the animation of the loaded panel. The header appears when <see cref="PlayerRoleInfoUI.SetRoleHeader"/> is called.</summary>
    public abstract void Show(Node panel, PlayerRoleInfoUI host);

    /// <summary>Fades out the figures, a little earlier than the rest of the panel.</summary>
    public virtual void FadeOut(Node panel)
    {
    }

    /// <summary>True if the panel has a frame of its own. Such a panel is also shown to spectators, who otherwise see one made for them.</summary>
    public virtual bool IsWholeScreen => false;

    /// <summary>Text of the header, and whether it has the colour of villains.</summary>
    public abstract (string Words, bool IsRed) Header(Player? me, bool isImposter);

    /// <summary>Called when the reveal has faded out, unless the match is already over.</summary>
    public virtual void OnClosed()
    {
    }
}

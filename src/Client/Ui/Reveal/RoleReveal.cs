using Protocol.Rooms;

namespace Client;

/// <summary>How a family of rounds tells who is who: its panel, the words above it, its sound and its way out.</summary>
public abstract class RoleReveal
{
    /// <summary>The template that is loaded below the header.</summary>
    public abstract string Address { get; }

    [Sound] public virtual string Clip => "Reveal_Playground";

    /// <summary>Seconds that the fading takes, and that pass before it.</summary>
    public virtual (float Time, float After) Closing => (0.5f, 0.5f);

    /// <summary>The panel stands: let it play. It calls <see cref="PlayerRoleInfoUI.SetRoleHeader"/> when it wants the header.</summary>
    public abstract void Show(Node panel, PlayerRoleInfoUI host);

    /// <summary>The people go a little before the place in which they stand.</summary>
    public virtual void FadeOut(Node panel)
    {
    }

    /// <summary>It has a frame of its own, and something for those who only watch.</summary>
    public virtual bool IsWholeScreen => false;

    /// <summary>The words of the header, and whether they are those of a villain.</summary>
    public abstract (string Words, bool IsRed) Header(Player? me, bool isImposter);

    /// <summary>Nothing covers the round any more.</summary>
    public virtual void OnClosed()
    {
    }
}

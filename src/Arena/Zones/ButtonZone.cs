using Engine;

namespace Arena;

/// <summary>A zone in which characters can do something, by entering it or by pressing a button.</summary>
public class ButtonZone : Component
{
    readonly List<Node> mInside = [];
    int mUsed;

    public bool Activable { get; set; } = true;
    /// <summary>True if a character uses the zone by entering it, without a button.</summary>
    public bool Automatic { get; set; }
    public ZoneUser Needs { get; set; } = ZoneUser.Character;
    /// <summary>Number of times that the zone can be used; 0 for no limit.</summary>
    public int Uses { get; set; }
    public Node[] Inside => [.. mInside];

    public virtual bool CheckConditions(Collider collider)
    {
        var isCharacter = collider.Node.GetAbove<Character>() is not null;
        var isUser = UserOf(collider) is not null;
        return Needs switch
        {
            ZoneUser.Anyone => true,
            ZoneUser.Character => isCharacter,
            ZoneUser.ButtonUser => isUser,
            // Either, which means the same as Character, since only characters can have the ability.
            _ => isCharacter || isUser,
        };
    }

    public virtual void EnableZone()
    {
        Activable = true;
        if (Node.Get<Collider>() is { } collider) collider.Enabled = true;
    }

    public virtual void DisableZone()
    {
        Activable = false;
        if (Node.Get<Collider>() is { } collider) collider.Enabled = false;
    }

    /// <summary>Called when a node has entered the zone and may use it.</summary>
    public virtual void TriggerEnter(Collider collider)
    {
        mInside.Add(collider.Node);
        UserOf(collider)?.Enter(this);
        if (Automatic) TriggerButtonAction();
    }

    public virtual void TriggerExit(Collider collider)
    {
        mInside.Remove(collider.Node);
        UserOf(collider)?.Leave(this);
    }

    /// <summary>Uses the zone, or calls <see cref="PromptError"/> if its limit of <see cref="Uses"/> is reached.</summary>
    public virtual void TriggerButtonAction()
    {
        if (!Activable) return;
        if (Uses > 0 && mUsed >= Uses)
        {
            PromptError();
            return;
        }
        mUsed++;
    }

    public virtual void PromptError() { }

    protected override void OnTriggerEnter(Collider other) => EnterIfAllowed(other);

    // Tried again in each step, since a character may have become able to use the zone, for example by a revive.
    protected override void OnTriggerStay(Collider other) => EnterIfAllowed(other);

    protected override void OnTriggerLeave(Collider other)
    {
        if (mInside.Contains(other.Node)) TriggerExit(other);
    }

    protected override void OnDisabled() => mInside.Clear();

    void EnterIfAllowed(Collider other)
    {
        if (Enabled && Activable && !mInside.Contains(other.Node) && CheckConditions(other)) TriggerEnter(other);
    }

    static ButtonUser? UserOf(Collider collider) => collider.Node.GetAbove<Character>()?.FindAbility<ButtonUser>();
}

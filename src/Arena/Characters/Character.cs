using Engine;

namespace Arena;

/// <summary>A figure whose abilities let it walk, aim and shoot.</summary>
public class Character : Component
{
    public string PlayerId { get; set; } = "";
    public CharacterCondition Condition { get; set; }
    /// <summary>True while the character hides in a bush, where auto-aim and aim assist ignore it.</summary>
    public bool IsHidden { get; set; }
    /// <summary>Controls of the local player if the character is theirs, otherwise null.</summary>
    public ArenaInput? Input { get; set; }
    public Animator? Animator { get; set; }

    public T? FindAbility<T>() => Node.GetBelow<T>(includeInactive: true);

    /// <summary>Resets all abilities of the character.</summary>
    public void Reset()
    {
        foreach (var ability in Node.GetAllBelow<Ability>(includeInactive: true)) ability.ResetAbility();
    }

    protected override void OnDestroyed()
    {
        Cast.Characters.Remove(this);
        Cast.Players.Remove(this);
    }
}

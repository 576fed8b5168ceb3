using Engine;

namespace Arena;

/// <summary>Somebody in the match: the abilities on his node make him walk, aim, shoot.</summary>
public class Character : Component
{
    public string PlayerId { get; set; } = "";
    public new CharacterKind Kind { get; set; }
    public CharacterCondition Condition { get; set; }
    /// <summary>Nothing helps anybody to aim at him.</summary>
    public bool IsHidden { get; set; }
    /// <summary>Whose sticks he follows; none: others move him.</summary>
    public ArenaInput? Input { get; set; }
    public Animator? Animator { get; set; }

    public T? FindAbility<T>() => Node.GetBelow<T>(inactive: true);

    /// <summary>Puts all abilities back to how they began.</summary>
    public void Reset()
    {
        foreach (var ability in Node.GetAllBelow<Ability>(inactive: true)) ability.ResetAbility();
    }

    protected override void OnDestroyed()
    {
        Cast.Characters.Remove(this);
        Cast.Players.Remove(this);
    }
}

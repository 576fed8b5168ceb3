using Engine;

namespace Arena;

/// <summary>A figure in a match. The abilities on its node make it walk, aim and shoot.</summary>
public class Character : Component
{
    public string PlayerId { get; set; } = "";
    public new CharacterKind Kind { get; set; }
    public CharacterCondition Condition { get; set; }
    /// <summary>True while the character is hidden, for example in a bush. Aim assist ignores it then.</summary>
    public bool IsHidden { get; set; }
    /// <summary>Controls that the character follows; null if something else moves it.</summary>
    public ArenaInput? Input { get; set; }
    public Animator? Animator { get; set; }

    public T? FindAbility<T>() => Node.GetBelow<T>(inactive: true);

    /// <summary>Resets all abilities to their initial state.</summary>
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

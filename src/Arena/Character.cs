/*
 * Ties a character's player, kind and condition to its input and animator, either of which may be
 * null.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Character : Component
{
    public string PlayerId { get; set; } = "";
    public CharacterKind Kind { get; set; }
    public CharacterCondition Condition { get; set; }
    public ArenaInput? Input { get; set; }
    public Animator? Animator { get; set; }
    /// <summary>
    /// Can return null, so callers must check the result.
    /// </summary>
    public T? FindAbility<T>() => throw new NotImplementedException();
    public void Reset() => throw new NotImplementedException();
}

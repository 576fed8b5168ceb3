/*
 * Holds a damage range, the layers it applies to and three optional callbacks, which are null
 * until assigned, so a caller has to check before invoking one.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class DamageOnTouch : Component
{
    public int MinDamage { get; set; }
    public int MaxDamage { get; set; }
    public Layers Targets { get; set; }
    public Action<string, string, string>? HitCharacter { get; set; }
    public Action<string>? HitOther { get; set; }
    public Action<Health, Node, string, string>? HitFeedback { get; set; }
}

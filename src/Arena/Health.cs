/*
 * Holds the health values of an owner together with switches, callbacks, feedbacks and bars that
 * are each optional. The setters store what they are given, without tying Current to Initial or
 * Maximum.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Health : Component
{
    public string OwnerId { get; set; } = "";
    public int Initial { get; set; }
    public int Maximum { get; set; }
    public int Current { get; set; }
    public bool Immune { get; set; }
    public bool IgnoresDamage { get; set; }
    /// <summary>
    /// Null until a handler is added. Plain assignment replaces earlier handlers, while += keeps
    /// them.
    /// </summary>
    public Action? Hit { get; set; }
    public Action? Died { get; set; }
    public Feedbacks? DamageFeedbacks { get; set; }
    public Feedbacks? DeathFeedbacks { get; set; }
    public Bar? Bar { get; set; }
    public HitBar? HitBar { get; set; }
    public void Damage(int amount, Node? instigator, float flicker, float invincible, Vector2 direction) => throw new NotImplementedException();
    public void Reset() => throw new NotImplementedException();
}

using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Base class for a member of a formation. Passes the formation's commands on to the component that moves the member.</summary>
public abstract class FormationAgent(Node transform)
{
    public Vector2 Place => transform.WorldPosition;

    public abstract float Speed { set; }
    public abstract float Radius { get; }
    public abstract float RemainingDistance { get; }
    public abstract float StoppingDistance { get; }
    public abstract bool HasPath { get; }
    public abstract bool PathPending { get; }
    /// <summary>If true, the member stops some distance before its destination.</summary>
    public abstract bool AutoBraking { set; }

    public abstract void Resume();
    public abstract void SetDestination(Vector2 destination);
    /// <returns>True once the member has finished turning.</returns>
    public abstract bool RotateTowards(float angle);
    public abstract void Stop();
    /// <summary>Called when the member leaves the formation.</summary>
    public abstract void End();
}

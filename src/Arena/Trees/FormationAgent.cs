using System.Numerics;
using Engine;

namespace Arena;

/// <summary>One member as a formation steers him, whatever moves him.</summary>
public abstract class FormationAgent(Node transform)
{
    public Vector2 Place => transform.WorldPosition;

    public abstract float Speed { set; }
    public abstract float Radius { get; }
    public abstract float RemainingDistance { get; }
    public abstract float StoppingDistance { get; }
    public abstract bool HasPath { get; }
    public abstract bool PathPending { get; }
    /// <summary>He stops short of where he is sent.</summary>
    public abstract bool AutoBraking { set; }

    public abstract void Resume();
    public abstract void SetDestination(Vector2 destination);
    /// <returns>He has turned.</returns>
    public abstract bool RotateTowards(float angle);
    public abstract void Stop();
    public abstract void End();
}

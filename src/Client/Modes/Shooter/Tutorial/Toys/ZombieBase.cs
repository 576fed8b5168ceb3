namespace Quorrels.ZombieMode;

/// <summary>A toy as whoever steers it sees it: a formation, or a hand on the keys.</summary>
public abstract class ZombieBase : Component
{
    public abstract void SetSpeed(float speed);
    public abstract float GetRadius();
    public abstract float GetRemainingDistance();
    public abstract float GetStoppingDistance();
    public abstract bool GetHasPath();
    public abstract bool GetPathPending();
    /// <summary>It stops short of its destination, in place of running on to it.</summary>
    public abstract void SetAutoBreaking(bool value);
    public abstract void ResumeMovement();
    public abstract void StopMovement();
    /// <summary>It forgets where it was sent.</summary>
    public abstract void OnTaskEnd();
    public abstract void SetTargetDestination(Vector2 destination);
    /// <param name="targetRotation">Degrees; 0 is to the right.</param>
    public abstract void LookInDirection(float targetRotation);
    public abstract void OnMoveInput(Vector2 input);
    public abstract void OnAimInput(Vector2 input);
}

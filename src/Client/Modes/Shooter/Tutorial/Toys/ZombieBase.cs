namespace Quorrels.ZombieMode;

/// <summary>Base class for components that move a toy.</summary>
public abstract class ZombieBase : Component
{
    public abstract void SetSpeed(float speed);
    public abstract float GetRadius();
    public abstract float GetRemainingDistance();
    public abstract float GetStoppingDistance();
    public abstract bool GetHasPath();
    public abstract bool GetPathPending();
    /// <summary>Sets whether the toy stops short of its destination, or runs on to it.</summary>
    public abstract void SetAutoBreaking(bool value);
    public abstract void ResumeMovement();
    public abstract void StopMovement();
    /// <summary>Clears the destination of the toy.</summary>
    public abstract void OnTaskEnd();
    public abstract void SetTargetDestination(Vector2 destination);
    /// <param name="targetRotation">Angle in degrees; 0 is to the right.</param>
    public abstract void LookInDirection(float targetRotation);
    public abstract void OnMoveInput(Vector2 input);
    public abstract void OnAimInput(Vector2 input);
}

using Client;

namespace Quorrels.AI;

/// <summary>Walks to a point by the ways of the map, planning anew at every corner.</summary>
public sealed class NodeMoveToPointNavmesh : TreeTask
{
    const float resetPathTimeDuration = 2, kSample = 200;

    /// <summary>The corner that a way does not have.</summary>
    static readonly Vector2 InvalidVector2 = new(int.MinValue, int.MinValue);

    public SharedExternalMoveNode _externalMoveNode = new();
    public SharedCharacterMovement sharedCharacterMovement = new();
    public SharedVariable<Vector2> destinationPoint = new();
    public bool isDistanceCheckEnabled;
    public float targetDistanceToDestination;
    /// <summary>The corners of his way.</summary>
    public SharedVector2List path = new();

    double resetTime;
    bool isEnabled;
    TreeStatus mStatus;

    Vector2 Place => sharedCharacterMovement.Value.Node.WorldPosition;
    Vector2 NextCorner => path.Value.Count > 1 ? path.Value[1] : InvalidVector2;

    public override void OnStart()
    {
        _externalMoveNode.Value.moveNavmesh = this;
        (mStatus, isEnabled) = (TreeStatus.Running, true);
        ResetPath();
        UpdateNode();
    }

    public override TreeStatus OnUpdate() => mStatus;

    public override void OnEnd()
    {
        isEnabled = false;
        sharedCharacterMovement.Value.Movement = Vector2.Zero;
    }

    public void ResetPath()
    {
        resetTime = Clock.Now;
        RecalculatePath();
    }

    public void RecalculatePath()
    {
        if (BotSenses.Map is { } map) map.Walk.Find(Place, destinationPoint.Value, path.Value, kSample);
        else path.Value.Clear();
    }

    public void UpdateNode()
    {
        if (!isEnabled || mStatus != TreeStatus.Running) return;
        if (Clock.Now - resetTime > resetPathTimeDuration || (path.Value.Count > 2 && HasPassedNext)) ResetPath();
        // the way ends as near to the point as anybody can stand
        if (NextCorner == InvalidVector2) mStatus = TreeStatus.Failure;
        else if (IsNearEnough || (path.Value.Count == 2 && HasPassedNext)) mStatus = TreeStatus.Success;
        sharedCharacterMovement.Value.Movement = mStatus == TreeStatus.Running ? BotSenses.Unit(NextCorner - Place) : Vector2.Zero;
    }

    bool IsNearEnough => isDistanceCheckEnabled && Vector2.Distance(Place, destinationPoint.Value) < targetDistanceToDestination;

    bool HasPassedNext => Vector2.Dot(NextCorner - Place, BotSenses.Unit(NextCorner - path.Value[0])) <= 0.1f;
}

using Client;

namespace Quorrels.AI;

/// <summary>Walks to a point along the paths of the map. The path is calculated again at each corner and every few seconds.</summary>
public sealed class NodeMoveToPointNavmesh : TreeTask
{
    const float resetPathTimeDuration = 2, kCornerDistance = 0.1f;

    /// <summary>How far from the walkable ground the bot and its destination may be, in units.</summary>
    const float kSampleDistance = 200;

    /// <summary>Value of <see cref="NextCorner"/> if there is no path.</summary>
    static readonly Vector2 InvalidVector2 = new(int.MinValue, int.MinValue);

    public SharedExternalMoveNode _externalMoveNode = new();
    public SharedCharacterMovement sharedCharacterMovement = new();
    public SharedVariable<Vector2> destinationPoint = new();
    public bool isDistanceCheckEnabled;
    public float targetDistanceToDestination;
    /// <summary>The corners of the path. The first one is where the bot was when the path was calculated.</summary>
    public SharedVector2List path = new();

    double resetTime;
    bool isEnabled;
    TreeStatus mStatus;

    Vector2 Place => sharedCharacterMovement.Value.Node.WorldPosition;
    Vector2 NextCorner => path.Value.Count > 1 ? path.Value[1] : InvalidVector2;

    public override void OnStart()
    {
        _externalMoveNode.Value.moveNavmesh = this;
        mStatus = TreeStatus.Running;
        isEnabled = true;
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
        if (BotSenses.Map is { } map) map.Walk.Find(Place, destinationPoint.Value, corners: path.Value, kSampleDistance);
        else path.Value.Clear();
    }

    /// <summary>Walks on, and notes whether the bot has arrived. Called in every frame by <see cref="ExternalMoveNode"/>.</summary>
    public void UpdateNode()
    {
        if (!isEnabled || mStatus != TreeStatus.Running) return;
        bool isPathOld = Clock.Now - resetTime > resetPathTimeDuration;
        bool hasPassedCorner = path.Value.Count > 2 && HasPassedNext;
        if (isPathOld || hasPassedCorner) ResetPath();
        if (NextCorner == InvalidVector2) mStatus = TreeStatus.Failure;
        else if (IsNearEnough || HasReachedEnd) mStatus = TreeStatus.Success;
        sharedCharacterMovement.Value.Movement = mStatus == TreeStatus.Running ? BotSenses.Unit(NextCorner - Place) : Vector2.Zero;
    }

    bool IsNearEnough => isDistanceCheckEnabled && Vector2.Distance(Place, destinationPoint.Value) < targetDistanceToDestination;

    /// <summary>True once the bot has walked to the end of the path. If the destination can't be reached, the path ends near it.</summary>
    bool HasReachedEnd => path.Value.Count == 2 && HasPassedNext;

    /// <summary>True once the bot has walked as far as the next corner, or past it.</summary>
    bool HasPassedNext
    {
        get
        {
            var direction = BotSenses.Unit(NextCorner - path.Value[0]);
            float distanceLeft = Vector2.Dot(NextCorner - Place, direction);
            return distanceLeft <= kCornerDistance;
        }
    }
}

using Client;

namespace Quorrels.AI;

/// <summary>Checks in every frame where its node is in relation to the storm.</summary>
public sealed class AiDataStormChecker : Component
{
    readonly AIDataStorm mStorm = new();

    public bool isinSafeZone { get; private set; }
    public bool isInStorm { get; private set; }
    public bool isNotInStormNotinSafeZone { get; private set; }

    protected override void OnFrame()
    {
        isinSafeZone = mStorm.IsInSafeZone(Node.WorldPosition);
        isInStorm = mStorm.IsPointInStorm(Node.WorldPosition);
        isNotInStormNotinSafeZone = !isInStorm && !isinSafeZone;
    }
}

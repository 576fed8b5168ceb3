using Client;

namespace Quorrels.AI;

/// <summary>Lists the bushes: who hides in one heals.</summary>
public sealed class NodeSetHealingPointRefrences : TreeTask
{
    public SharedVector2List healingPointPositionList = new();

    public override void OnStart() =>
        healingPointPositionList.Value = [.. (BotSenses.Map?.Bushes ?? []).Select(bush => new Vector2(bush.Area.X + bush.Area.Width / 2, bush.Area.Y + bush.Area.Height / 2))];
}

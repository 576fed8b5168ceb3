using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Chooses one of the ways that the map has for his team to leave its base.</summary>
public sealed class NodeSetOpeningRoute : TreeTask
{
    public SharedPwInputController controller = new();
    public SharedVector2List route = new();

    public override void OnStart()
    {
        string name = controller.Value!.Actor.PlayerIds()?.SquadId == Ids.SQUADB ? "BlueTeamInitPath" : "RedTeamInitPath";
        route.Value = BotSenses.Map?.Paths.GetValueOrDefault(name) is { Length: > 0 } routes ? [.. routes[App.Random.Next(routes.Length)]] : [];
    }
}

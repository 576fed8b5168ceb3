namespace Tarsel.GameHub;

/// <summary>The games service that some devices have built in.</summary>
public sealed class GameCenterGameHub(AbstractGameHubCallback? callback, double refreshTime) : AbstractGameHub(GameHubType.GameCenter, callback, refreshTime)
{
    public override string HubName => "Game Center";
}

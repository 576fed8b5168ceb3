namespace Client;

/// <summary>Shows the whole stage, and glides after my figure when it walks off to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kGlide = 3;

    [Field] float mWanderRoom = 8;

    Vector2 mHome;

    protected override void OnCreated() => mHome = Node.Position;

    protected override void OnLateFrame()
    {
        var wanted = mHome;
        if (GameManager.GetInstance().GameObjectData.PlayersDict.Values.OfType<AcsLobbyPlayerController>().FirstOrDefault(player => player.mainPlayer) is { } me && me.IsAlive())
        {
            float x = me.Node.WorldPosition.X;
            wanted.X += x - Math.Clamp(x, -mWanderRoom, mWanderRoom);
        }
        Node.Position += (wanted - Node.Position) * (1 - MathF.Exp(-kGlide * Clock.Delta));
    }
}

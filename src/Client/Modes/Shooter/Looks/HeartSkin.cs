using Protocol.Rooms;

namespace Client;

/// <summary>The colours of the hearts that count lives, for the local player, allies and enemies.</summary>
public sealed class HeartSkin
{
    public Color PlayerInColor { get; set; }
    public Color PlayerOutColor { get; set; }
    public Color TeammateInColor { get; set; }
    public Color TeammateOutColor { get; set; }
    public Color EnemyInColor { get; set; }
    public Color EnemyOutColor { get; set; }

    /// <summary>Colours the heart of a player. To spectators, the blue squad looks like allies.</summary>
    public void Paint(Image inner, Image outer, Actor player)
    {
        bool isWatching = GameManager.GetInstance().GameData.State.MyPlayer().IsSpectator();
        (inner.Color, outer.Color) = (isWatching, player.PlayerIds()?.SquadId) switch
        {
            (true, Ids.SQUADB) => (TeammateInColor, TeammateOutColor),
            (true, Ids.SQUADR) => (EnemyInColor, EnemyOutColor),
            (true, _) => (Color.White, Color.White),
            _ when player.IsMe() => (PlayerInColor, PlayerOutColor),
            _ when player.IsInMySquad() => (TeammateInColor, TeammateOutColor),
            _ => (EnemyInColor, EnemyOutColor),
        };
    }
}

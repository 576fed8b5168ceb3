using Client;
using MainGame.Scripts.Game;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>What all tasks of bots ask about the map and about each other.</summary>
static class BotSenses
{
    public static readonly Layers Walls = Layers.Of("World");
    /// <summary>Also what bullets fly over.</summary>
    public static readonly Layers Obstacles = Layers.Of("World", "Obstacles");

    static MapView? sMap;

    public static Maps.MapLayout? Map => (sMap.IsAlive() ? sMap : sMap = Scenes.Find<MapView>())?.Layout;

    /// <summary>The match is over: what they know of it would keep all of it in memory.</summary>
    public static void Forget()
    {
        sMap = null;
        NodeSetNearestLoot.Forget();
    }

    public static Vector2 Unit(Vector2 way) => way == Vector2.Zero ? way : Vector2.Normalize(way);

    /// <summary>The nearest place that is so far from the clouds of a team match.</summary>
    public static Vector2 InsideClosingBox(Vector2 point, float margin) => CircleOfDeath.Instance?.safeZone is { } box
        ? Vector2.Clamp(point, new(box.X + margin, box.Y + margin), new(box.X + box.Width - margin, box.Y + box.Height - margin))
        : point;

    extension(PWInputController controls)
    {
        /// <summary>As the room has him now.</summary>
        public Actor? Actor => GameManager.GetInstance().GameData.State.GetActorPlayer(controls.playerID);

        /// <summary>He can be hurt: he is neither knocked out nor a ghost.</summary>
        public bool IsInPlay => controls.PlayerHealth is { Enabled: true, Node.IsActive: true } && controls.Character.Condition != CharacterCondition.Dead;

        public bool IsAllyOf(PWInputController other) => controls.Player.ArePlayerAllies(other.Player);
    }
}

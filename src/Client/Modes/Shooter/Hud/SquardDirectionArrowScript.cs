using Protocol.Rooms;

namespace Client;

/// <summary>Points from me to the friends that I do not see.</summary>
public sealed class SquardDirectionArrowScript : Component
{
    const float kWide = 10.5f, kHigh = 6.5f, kLifted = 0.5f, kFades = 3;

    [Field] Template prfb_SquardArrow = null!;

    readonly Dictionary<string, SquardArrowScript> dicArrow = [];
    readonly Dictionary<string, Vector2> dicTargetPos = [];
    bool isMyDead;

    public static SquardDirectionArrowScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public void AddMySquardTeam()
    {
        if (!Game.IsSquadBRGameMode() || Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        var players = Room.GetMySquadPlayers() ?? [];
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].IsMe() || dicArrow.ContainsKey(players[i].Id) || Find(players[i].Id) is not { } friend) continue;
            var arrow = prfb_SquardArrow.Make().Get<SquardArrowScript>()!;
            arrow.SetImage(players[i], i + 1);
            dicArrow[players[i].Id] = arrow;
            dicTargetPos[players[i].Id] = friend.Node.WorldPosition;
        }
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnLateFrame()
    {
        if (dicArrow.Count == 0 || isMyDead || Room.MyPlayer() is not { } me || Find(me.Id) is not { } mine) return;
        if (me.GetNumberOfLives() < 1)
        {
            isMyDead = true;
            foreach (var arrow in dicArrow.Values) arrow.Node.Destroy();
            dicArrow.Clear();
            return;
        }
        foreach (var (id, arrow) in dicArrow.ToArray())
        {
            if (Find(id) is { } friend) dicTargetPos[id] = friend.Node.WorldPosition;
            if (Room.GetActorPlayer(id).GetNumberOfLives() < 1) Remove(id, arrow);
            else UpdateArrowDirection(arrow, mine.Node.WorldPosition, dicTargetPos[id]);
        }
    }

    static void UpdateArrowDirection(SquardArrowScript arrow, Vector2 me, Vector2 target)
    {
        bool isSeen = Camera.Main?.ToView(target) is { X: > 0 and < 1, Y: > 0 and < 1 };
        arrow.Node.Active = !isSeen;
        if (isSeen) return;
        var way = target - me;
        float angle = MathF.Atan2(way.Y, way.X);
        arrow.Node.WorldPosition = new(me.X + kWide * MathF.Cos(angle), me.Y + kHigh * MathF.Sin(angle) + kLifted);
        arrow.Point(angle * 180 / MathF.PI - 90);
    }

    void Remove(string id, SquardArrowScript arrow)
    {
        dicArrow.Remove(id);
        dicTargetPos.Remove(id);
        arrow.Node.Active = true;
        arrow.ShowmCross();
        Schedule(() => { if (arrow.IsAlive()) arrow.Node.Destroy(); }, kFades);
    }

    static PWPlayerController? Find(string id) => Game.GameObjectData.PWPlayerDict.GetValueOrDefault(id) as PWPlayerController;
}

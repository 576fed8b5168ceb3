using Protocol.Rooms;

namespace Client;

/// <summary>Points from me to the friends that I do not see.</summary>
public sealed class SquardDirectionArrowScript : Component
{
    const float kFades = 3;
    static readonly Vector2 sOrbit = new(10.5f, 6.5f);

    [Field] Template prfb_SquardArrow = null!;

    readonly Dictionary<string, SquardArrowScript> dicArrow = [];
    readonly Dictionary<string, Vector2> dicTargetPos = [];
    PWPlayerController? sRPlayerController;

    public static SquardDirectionArrowScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public void AddMySquardTeam()
    {
        if (!Game.IsSquadBRGameMode() || Room.MyPlayer() is not { } myActor || myActor.IsSpectator()) return;
        sRPlayerController = Find(myActor.Id);
        foreach (Actor mate in Room.GetMySquadPlayers() ?? [])
            if (!mate.IsMe() && Find(mate.Id) is { } figure) AddArrrowToPos(mate, figure.Node.WorldPosition);
    }

    public void AddArrrowToPos(Actor actor, Vector2 place)
    {
        if (dicArrow.ContainsKey(actor.Id)) return;
        (dicArrow[actor.Id] = prfb_SquardArrow.Make().Get<SquardArrowScript>()!).SetImage(actor);
        dicTargetPos[actor.Id] = place;
    }

    public void DeleteArrrowByPlayerId(string sPlayerId)
    {
        dicTargetPos.Remove(sPlayerId);
        if (!dicArrow.Remove(sPlayerId, out var arrow)) return;
        arrow.ShowmCross();
        EdgeArrow.FadeAway(arrow.Node, kFades);
    }

    public void DeleteAllArrrow()
    {
        foreach (var arrow in dicArrow.Values) arrow.Node.Destroy();
        dicArrow.Clear();
        dicTargetPos.Clear();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnLateFrame()
    {
        if (dicArrow.Count == 0) return;
        if (!sRPlayerController.IsAlive() || Room.MyPlayer().GetNumberOfLives() < 1)
        {
            DeleteAllArrrow();
            return;
        }
        UpadtePlayerPosition();
        UpdateArrowDirection(sRPlayerController.Node.WorldPosition);
    }

    static PWPlayerController? Find(string id) => Game.GameObjectData.PWPlayerDict.GetValueOrDefault(id) is PWPlayerController figure && figure.IsAlive() ? figure : null;

    void UpadtePlayerPosition()
    {
        foreach (string id in dicArrow.Keys)
        {
            if (Room.GetActorPlayer(id).GetNumberOfLives() < 1) DeleteArrrowByPlayerId(id);
            else if (Find(id) is { } mate) dicTargetPos[id] = mate.Node.WorldPosition;
        }
    }

    void UpdateArrowDirection(Vector2 me)
    {
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            arrow.Node.Active = !EdgeArrow.IsSeen(target, 0);
            (arrow.Node.WorldPosition, arrow.mArrow.Angle) = (EdgeArrow.PlaceOf(me, target, sOrbit), EdgeArrow.AngleOf(me, target));
        }
    }
}

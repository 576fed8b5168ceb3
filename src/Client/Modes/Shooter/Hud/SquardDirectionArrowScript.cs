using Protocol.Rooms;

namespace Client;

/// <summary>Points from me to the friends that I do not see.</summary>
public sealed class SquardDirectionArrowScript : EdgeArrows<SquardArrowScript>
{
    const float kFades = 3;
    static readonly Vector2 sOrbit = new(10.5f, 6.5f);

    [Field] Template prfb_SquardArrow = null!;

    public static SquardDirectionArrowScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public void AddMySquardTeam()
    {
        if (Room.MyPlayer() is not { } myActor || myActor.IsSpectator()) return;
        foreach (Actor mate in Room.GetMySquadPlayers() ?? [])
            if (!mate.IsMe() && Find(mate.Id) is { } figure) AddArrrowToPos(mate, figure.Node.WorldPosition);
    }

    public void AddArrrowToPos(Actor actor, Vector2 place)
    {
        if (isMyDead || dicArrow.ContainsKey(actor.Id)) return;
        (dicArrow[actor.Id] = prfb_SquardArrow.Make().Get<SquardArrowScript>()!).SetImage(actor);
        dicTargetPos[actor.Id] = place;
    }

    public void DeleteArrrowByPlayerId(string sPlayerId) => FadeAway(sPlayerId, kFades)?.ShowmCross();

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    static PWPlayerController? Find(string id) =>
        Game.GameObjectData.PWPlayerDict.GetValueOrDefault(id) is PWPlayerController figure && figure.IsAlive() ? figure : null;

    void UpadtePlayerPosition()
    {
        foreach (string id in dicArrow.Keys)
        {
            if (Room.GetActorPlayer(id).GetNumberOfLives() < 1) DeleteArrrowByPlayerId(id);
            else if (Find(id) is { } mate) dicTargetPos[id] = mate.Node.WorldPosition;
        }
    }

    protected override void UpdateArrowDirection(Vector2 me)
    {
        UpadtePlayerPosition();
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            arrow.Node.Active = !EdgeArrow.IsSeen(target, 0);
            (arrow.Node.WorldPosition, arrow.mArrow.Angle) = (EdgeArrow.PlaceOf(me, target, sOrbit), EdgeArrow.AngleOf(me, target));
        }
    }
}

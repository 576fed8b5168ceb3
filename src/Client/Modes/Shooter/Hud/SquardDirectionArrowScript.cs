using Protocol.Rooms;

namespace Client;

/// <summary>Points from me to the friends that I do not see.</summary>
public sealed class SquardDirectionArrowScript : EdgeArrows<SquardArrowScript>
{
    const float kFades = 3;
    static readonly Vector2 sOrbit = new(10.5f, 6.5f);

    /// <summary>Nearer to each other two marks can't be told apart; the later one goes on round me in such steps.</summary>
    const float kApart = 1.9f, kTurn = 0.02f;

    /// <summary>Share of the picture that the arms take: a name behind them is hidden.</summary>
    const float kArms = 0.1f;

    readonly List<Vector2> mPlaces = [];
    readonly List<Box> mNames = [];

    [Field] Template prfb_SquardArrow = null!;

    public static SquardDirectionArrowScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public void AddMySquardTeam()
    {
        if (Room.MyPlayer() is not { } myActor || myActor.IsSpectator()) return;
        foreach (Actor mate in Room.GetMySquadPlayers() ?? [])
            if (!mate.IsMe() && Game.GetPWPlayerController(mate.Id) is { } figure) AddArrrowToPos(mate, figure.Node.WorldPosition);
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

    void UpadtePlayerPosition()
    {
        foreach (string id in dicArrow.Keys)
        {
            if (Room.GetActorPlayer(id).GetNumberOfLives() < 1) DeleteArrrowByPlayerId(id);
            else if (Game.GetPWPlayerController(id) is { } mate) dicTargetPos[id] = mate.Node.WorldPosition;
        }
    }

    protected override void UpdateArrowDirection(Vector2 me)
    {
        UpadtePlayerPosition();
        mPlaces.Clear();
        mNames.Clear();
        foreach (string id in dicArrow.Keys)
            if (NameOf(id) is { } name) mNames.Add(name);
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            arrow.Node.Active = !EdgeArrow.IsSeen(target, 0) && NameOf(id) is null;
            if (!arrow.Node.Active) continue;
            (arrow.Node.WorldPosition, arrow.mArrow.Angle) = (FreePlace(me, target), EdgeArrow.AngleOf(me, target));
            mPlaces.Add(arrow.Node.WorldPosition);
        }
    }

    /// <summary>Where his name can be read, that says enough.</summary>
    static Box? NameOf(string id) =>
        Game.GetPWPlayerController(id)?.InputController?.PlayerName.Bounds is { } name
        && Camera.Main?.ToView(name.Center) is { X: > 0 and < 1, Y: > kArms and < 1 } ? name : null;

    /// <summary>As near to the way there as other marks and the names of friends leave it.</summary>
    Vector2 FreePlace(Vector2 me, Vector2 target)
    {
        var way = target - me;
        for (float turn = 0; turn < MathF.PI; turn += kTurn)
        {
            var place = EdgeArrow.PlaceOf(me, me + Vector2.Transform(way, Matrix3x2.CreateRotation(turn)), sOrbit);
            var mark = new Box(place.X - kApart / 2, place.Y - kApart / 2, kApart, kApart);
            if (!mPlaces.Exists(other => Vector2.Distance(other, place) < kApart) && !mNames.Exists(mark.Overlaps)) return place;
        }
        return EdgeArrow.PlaceOf(me, target, sOrbit);
    }
}

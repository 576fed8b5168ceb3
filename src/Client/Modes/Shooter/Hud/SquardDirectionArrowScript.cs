using Protocol.Rooms;

namespace Client;

/// <summary>Points at the squad mates who are off the screen.</summary>
public sealed class SquardDirectionArrowScript : EdgeArrows<SquardArrowScript>
{
    const float kFadeTime = 3;

    /// <summary>Half the width and half the height of the ellipse around the player on which the arrows stand.</summary>
    static readonly Vector2 sOrbit = new(10.5f, 6.5f);

    /// <summary>Smallest distance in units between two arrows, and the steps in radians by which the later one moves around the player.</summary>
    const float kMinDistance = 1.9f, kTurnStep = 0.02f;

    /// <summary>Share of the screen at its lower edge where the weapon tray hides names.</summary>
    const float kTrayShare = 0.1f;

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
        var arrow = prfb_SquardArrow.Make().Get<SquardArrowScript>()!;
        arrow.SetImage(actor);
        dicArrow[actor.Id] = arrow;
        dicTargetPos[actor.Id] = place;
    }

    public void DeleteArrrowByPlayerId(string sPlayerId) => FadeAway(sPlayerId, kFadeTime)?.ShowmCross();

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void UpadtePlayerPosition()
    {
        // Entries of a dictionary may be removed during the loop.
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
            if (VisibleNameOf(id) is { } name) mNames.Add(name);
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            arrow.Node.Active = !EdgeArrow.IsSeen(target, margin: 0) && VisibleNameOf(id) is null;
            if (!arrow.Node.Active) continue;
            arrow.Node.WorldPosition = FreePlace(me, target);
            arrow.mArrow.Angle = EdgeArrow.AngleOf(me, target);
            mPlaces.Add(arrow.Node.WorldPosition);
        }
    }

    /// <summary>Area of a squad mate's name; null if the name isn't visible.</summary>
    static Box? VisibleNameOf(string id)
    {
        if (Game.GetPWPlayerController(id)?.InputController?.PlayerName.Bounds is not { } name) return null;
        bool isVisible = Camera.Main?.ToView(name.Center) is { X: > 0 and < 1, Y: > kTrayShare and < 1 };
        return isVisible ? name : null;
    }

    /// <summary>Position of an arrow: towards its target, or turned around the player until it covers no other arrow and no name of a squad mate.</summary>
    Vector2 FreePlace(Vector2 me, Vector2 target)
    {
        var offset = target - me;
        for (float turn = 0; turn < MathF.PI; turn += kTurnStep)
        {
            var turnedOffset = Vector2.Transform(offset, Matrix3x2.CreateRotation(turn));
            var place = EdgeArrow.PlaceOf(me, me + turnedOffset, sOrbit);
            var mark = new Box(place.X - kMinDistance / 2, place.Y - kMinDistance / 2, kMinDistance, kMinDistance);
            bool coversArrow = mPlaces.Exists(other => Vector2.Distance(other, place) < kMinDistance);
            if (!coversArrow && !mNames.Exists(mark.Overlaps)) return place;
        }
        return EdgeArrow.PlaceOf(me, target, sOrbit);
    }
}

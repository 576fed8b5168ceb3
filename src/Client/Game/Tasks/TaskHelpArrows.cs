using Maps;
using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>Arrows around the player's figure. They point to tasks, repairs, hiding places and other places where the player is needed or safe.</summary>
public sealed class TaskHelpArrows : Component
{
    const float fXX = 9.5f, fYY = 5, kSlideTime = 0.2f, kFirstDelay = 5, kMazeScale = 1.8f;

    /// <summary>
    /// Distance from the target, in units. The arrow in front of a target disappears once the player is nearer than this. A corner on the way that is nearer to
    /// the target than this counts as the target itself.
    /// </summary>
    const float kNearDistance = 2.3f;

    /// <summary>Distance in units between an arrow and its target, and between an arrow and the sides of the window.</summary>
    const float kTargetDistance = 1.3f, kEdgeDistance = 1.1f;

    /// <summary>Height of the point around which the arrows are placed, above the player's position, in units.</summary>
    const float kOriginHeight = 0.5f;

    /// <summary>Smallest and largest size of an arrow in front of its target.</summary>
    const float kMinSize = 0.5f, kMaxSize = 1.1f;

    /// <summary>Distance from the target, in units, over which the size of an arrow grows by 1.</summary>
    const float kGrowDistance = 16;

    /// <summary>Seconds for which an arrow points to the place of a crime.</summary>
    const float kTrailTime = 12;

    const double kUpdateInterval = 0.3;
    const int kNameLength = 14;

    /// <summary>Distance in units below which the texts of two arrows overlap.</summary>
    const float kMinDistance = 1.8f;

    /// <summary>Half the size of an arrow, in units.</summary>
    const float kHalfSize = 0.45f;

    /// <summary>Size of the steps in which an arrow moves back until it covers no other player, as a share of its distance from the local player.</summary>
    const float kStep = 0.05f;

    /// <summary>Distance in units below which the arrow to a crime disappears, since the player can see the place.</summary>
    const float kArrivalDistance = 4.5f;

    /// <summary>Smallest distance of an arrow from the player, sideways and upwards. Any nearer, its text would cover the player's figure.</summary>
    static readonly Vector2 sFigureDistance = new(2.6f, 3.7f);

    [Field] Template prfb_ArrowGold = null!;

    /// <summary>Despite its name, a red arrow.</summary>
    [Field] Template prfb_ArrowWhite = null!;
    [Field] Template? mArrowGreen;

    /// <summary>Distance of the arrows from the player while their target is out of sight.</summary>
    [Field] Vector2 mRing = new(fXX, fYY);

    readonly Dictionary<Aim, Arrow> dicArrow = [];
    readonly WayGuide mGuide = new();

    /// <summary>When the arrows may appear; 0 if <see cref="DelayFirstArrows"/> hasn't set it yet.</summary>
    double mShownFrom;
    double mTrailUntil, mNextRefugeUpdate;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Identifies an arrow. There can be several for tasks and repairs, but only one of every other kind.</summary>
    readonly record struct Aim(AimKind Kind, string Task = "");

    enum AimKind { Task, Cell, Trail, Refuge, Friend }

    static readonly Aim sCell = new(AimKind.Cell), sTrail = new(AimKind.Trail), sRefuge = new(AimKind.Refuge), sFriend = new(AimKind.Friend);

    sealed class Arrow
    {
        public required Node Node;
        public required Vector2 Target;

        /// <summary>The next corner on the way to the target, or the target itself; null if the arrow ignores walls.</summary>
        public Vector2? Turn;
        public double NextUpdate;
        public bool IsStraight => Turn is not { } turn || Vector2.Distance(turn, Target) < kNearDistance;

        /// <summary>True unless the arrow is right in front of its target. When this changes, the arrow slides to its new place.</summary>
        public bool ArrowMoveToIn = true;
        public double SlideEnd;
    }

    public void Show(Player me, List<RoomTask> tasks, List<RoomTask> fixes)
    {
        bool isPlaying = me is { IsDead: false, IsSpectator: false } && Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS;
        bool pointsToTasks = isPlaying && MatchTraits.Current.PointsToTasks;
        var wanted = pointsToTasks ? FindTargets(me, tasks, fixes) : [];
        if (pointsToTasks) DelayFirstArrows();
        // Eliminated players and those in a meeting can't go to the place of a crime.
        else Delete(sTrail);
        // Arrows of other kinds have their own conditions.
        var unwanted = dicArrow.Keys.Where(aim => (aim.Kind is AimKind.Task or AimKind.Cell) && !wanted.ContainsKey(aim)).ToList();
        foreach (var aim in unwanted) Delete(aim);
        foreach (var (aim, (at, isGold)) in wanted) Add(aim, at, TemplateFor(isGold));
    }

    /// <summary>Finds the places of the player's tasks, of repairs and of the cell. Each gets a golden or a red arrow.</summary>
    static Dictionary<Aim, (Vector2 At, bool IsGold)> FindTargets(Player me, List<RoomTask> tasks, List<RoomTask> fixes)
    {
        var targets = new Dictionary<Aim, (Vector2 At, bool IsGold)>();
        foreach (var thing in ActionableObjectManager.gameTaskList)
        {
            var at = thing.Node.WorldPosition;
            if (tasks.Exists(task => task.Enabled && task.Id == thing.sTaskId)) targets.TryAdd(new(AimKind.Task, thing.sTaskId), (at, IsGold: true));
            // Some repairs have two places, with an arrow to each.
            if (fixes.Exists(fix => fix.Id == thing.sTaskId)) targets.TryAdd(new(AimKind.Task, thing.sTaskId + thing.sLocationId), (at, IsGold: false));
        }
        // For a cop, the arrow to the cell is red, like that to a repair.
        if (CellOf(me) is { } cell) targets.Add(sCell, (cell, IsGold: !me.IsDevil));
        return targets;
    }

    /// <summary>Points to the place of a crime for some seconds.</summary>
    public void Follow(Vector2 place)
    {
        Delete(sTrail);
        Add(sTrail, place, prfb_ArrowGold);
        mTrailUntil = Clock.AppNow + kTrailTime;
    }

    /// <summary>
    /// Position of the prison's cell if it concerns the player, else null. Cops guard it while a robber is captured or has just been freed. Robbers
    /// should free the others once their own tasks are done.
    /// </summary>
    public static Vector2? CellOf(Player me)
    {
        if (MatchTraits.Current.Hunters != HunterKind.Cops) return null;
        bool hasBusinessThere = me.IsDevil || me.AllTasksDone;
        if (!hasBusinessThere || Game.GameData.Game?.Players.Exists(IsOfInterest) != true) return null;
        return MapThings.Layout?.MazeDoor?.Hold.Middle;

        bool IsOfInterest(Player player)
        {
            if (player.IsDevil) return false;
            return player.IsCaptured || (me.IsDevil && player.IsInvincible);
        }
    }

    public void AddArrrowToPos(string sTaskId, Vector2 toPos, bool isTaskArrow) => Add(new(AimKind.Task, sTaskId), toPos, TemplateFor(isTaskArrow));

    /// <summary>Lets the arrows appear after some seconds, so that the player sees the map first.</summary>
    public void DelayFirstArrows()
    {
        if (mShownFrom == 0) mShownFrom = Clock.AppNow + kFirstDelay;
    }

    Template TemplateFor(bool isGold) => isGold ? prfb_ArrowGold : prfb_ArrowWhite;

    void Add(Aim aim, Vector2 to, Template template)
    {
        if (dicArrow.ContainsKey(aim)) return;
        var node = template.Make();
        // The arrow is invisible until it is placed for the first time.
        node.Scale = Vector2.Zero;
        if (TextFor(aim.Kind) is { } word) node.GetBelow<ArrowSign>()?.Text = word;
        dicArrow.Add(aim, new Arrow { Node = node, Target = to });
    }

    /// <summary>Text beside an arrow to the cell, to a crime or to a friend; null for other targets.</summary>
    static string? TextFor(AimKind kind) => kind switch
    {
        AimKind.Cell => ScriptLocalization.Get("ARROW_cell"),
        AimKind.Trail => ScriptLocalization.Get("ARROW_trail"),
        AimKind.Friend when MatchFamilies.Current?.FriendToHelp?.Player is { } friend => ClassicLooks.NameOf(friend, kNameLength),
        _ => null,
    };

    /// <summary>Points to a target that may move, and removes the arrow when there is none.</summary>
    void PointTo(Aim aim, Vector2? to, Template? template)
    {
        if (to is not { } place) Delete(aim);
        else if (dicArrow.TryGetValue(aim, out var arrow)) arrow.Target = place;
        else if (template is not null) Add(aim, place, template);
    }

    public void DeleteAllArrrow()
    {
        foreach (var aim in dicArrow.Keys.ToList()) Delete(aim);
        mShownFrom = 0;
    }

    public void DeleteArrrowByTaskId(string sTaskId) => Delete(new(AimKind.Task, sTaskId));

    void Delete(Aim aim)
    {
        if (dicArrow.Remove(aim, out var arrow)) arrow.Node.Destroy();
    }

    protected override void OnLateFrame()
    {
        if (Game.GetMyClassicFigure() is not { } figure) return;
        var here = figure.Node.WorldPosition;
        UpdateTargets(here);
        var me = Game.GameData.GetMyPlayer();
        bool areShown = Clock.AppNow >= mShownFrom && Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap && Camera.Main is not null;
        bool isInMaze = Game.GameData.Game?.MazeState?.Has(me?.Id) == true;
        bool isFree = !isInMaze && me is { IsCaptured: false };
        foreach (var (aim, arrow) in dicArrow)
        {
            arrow.Node.Active = areShown && IsUseful(aim, here, isFree);
            if (!arrow.Node.Active) continue;
            if (Clock.AppNow >= arrow.NextUpdate)
            {
                arrow.NextUpdate = Clock.AppNow + kUpdateInterval;
                arrow.Turn = IsGuided(aim.Kind, me) ? mGuide.Toward(here, arrow.Target) : null;
            }
            // In a maze the arrow is larger, since it is green on dark green there.
            Place(arrow, here, isInMaze ? kMazeScale : 1);
        }
        // If two arrows are at the same place, the one to the cell is less important.
        if (!dicArrow.TryGetValue(sCell, out var cell)) return;
        if (IsBeside(cell, sTrail) || IsBeside(cell, sFriend)) cell.Node.Active = false;
    }

    /// <param name="isFree">False while the player is in a maze or locked up.</param>
    static bool IsUseful(Aim aim, Vector2 here, bool isFree)
    {
        // In a maze or a cell, only the way out matters.
        if (!isFree) return aim == sRefuge;
        // A player who is in the cell needs no arrow to it.
        bool isInCell = aim == sCell && MapThings.Layout?.IsInHoldingCell(here) == true;
        return !isInCell;
    }

    /// <summary>Updates the arrows to a crime, a refuge and a friend, whose targets come and go during play.</summary>
    void UpdateTargets(Vector2 here)
    {
        if (dicArrow.TryGetValue(sTrail, out var trail))
        {
            bool hasArrived = trail.IsStraight && Vector2.Distance(trail.Target, here) < kArrivalDistance;
            if (hasArrived || Clock.AppNow >= mTrailUntil) Delete(sTrail);
        }
        // The refuge is the nearest free hiding place, which may change, or the way out of a maze or a cell. So it is looked up again and again.
        if (Clock.AppNow >= mNextRefugeUpdate)
        {
            mNextRefugeUpdate = Clock.AppNow + kUpdateInterval;
            PointTo(sRefuge, MatchFamilies.Current?.RefugeFrom(here), mArrowGreen);
        }
        PointTo(sFriend, MatchFamilies.Current?.FriendToHelp?.Node.WorldPosition, prfb_ArrowGold);
    }

    /// <summary>Whether the arrow leads around walls. That helps cops and players who want to hide, but in a maze it would give away the way out.</summary>
    static bool IsGuided(AimKind kind, Player? me) => MatchTraits.Current.Hunters switch
    {
        HunterKind.Cops => (kind is AimKind.Cell or AimKind.Trail) && me is { IsDevil: true },
        HunterKind.Seekers => kind is AimKind.Refuge,
        _ => false,
    };

    /// <summary>Shortens the distance of an arrow until it covers no other player's face or name. If that is impossible, returns the full distance.</summary>
    static Vector2 AvoidPlayers(Vector2 from, Vector2 reach, Vector2 nearest)
    {
        for (float share = 1; reach.Length() * share > nearest.Length(); share -= kStep)
        {
            var corner = from + reach * share - new Vector2(kHalfSize);
            var arrow = new Box(corner.X, corner.Y, 2 * kHalfSize, 2 * kHalfSize);
            bool coversSomebody = Game.ClassicPeople().Any(other => !other.mainPlayer && other.IsNameVisible && other.IsCoveredBy(arrow));
            if (!coversSomebody) return reach * share;
        }
        return reach;
    }

    bool IsBeside(Arrow arrow, Aim aim) => dicArrow.TryGetValue(aim, out var other) && other.Node.Active
        && Vector2.Distance(arrow.Node.WorldPosition, other.Node.WorldPosition) < kMinDistance;

    /// <summary>
    /// Places the arrow in front of its target. While the target is outside the screen or around a corner, places the arrow on an ellipse around the player
    /// instead. No panel may cover the arrow.
    /// </summary>
    void Place(Arrow arrow, Vector2 from, float scale)
    {
        var camera = Camera.Main!;
        var seen = camera.ToView(arrow.Target);
        bool isAtTarget = arrow.IsStraight && seen is { X: > 0 and < 1, Y: > 0 and < 1 };
        Vector2 goal = arrow.IsStraight ? arrow.Target : arrow.Turn!.Value;
        var way = goal - from;
        float distance = way.Length();
        float angle = MathF.Atan2(way.Y, way.X);
        var toward = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        float size = isAtTarget ? scale * SizeAtTarget(distance) : scale;
        arrow.Node.Scale = new(size);
        arrow.Node.Angle = float.RadiansToDegrees(angle) - 90;
        var origin = from + new Vector2(0, kOriginHeight);
        var reach = isAtTarget ? ReachAtTarget(origin, toward, distance) : ReachOnEllipse(arrow, camera, toward, distance);
        MoveTo(arrow, CoversArrows.Beside(camera, origin, reach, size), isAtTarget);
    }

    /// <summary>Size of an arrow in front of its target. It shrinks while the player comes closer, and disappears in the end.</summary>
    static float SizeAtTarget(float distance) => distance < kNearDistance ? 0 : MathF.Min(kMinSize + distance / kGrowDistance, kMaxSize);

    /// <summary>Offset from the player to an arrow in front of its target.</summary>
    static Vector2 ReachAtTarget(Vector2 origin, Vector2 toward, float distance)
    {
        var reach = (distance - kTargetDistance) * toward;
        var nearest = sFigureDistance * toward;
        return reach.Length() < nearest.Length() ? nearest : AvoidPlayers(origin, reach, nearest);
    }

    /// <summary>Offset from the player to an arrow on the ellipse.</summary>
    /// <param name="distance">Distance to the target or corner to which the arrow points.</param>
    Vector2 ReachOnEllipse(Arrow arrow, Camera camera, Vector2 toward, float distance)
    {
        // A narrow window shows less on both sides.
        var ring = mRing with { X = MathF.Min(mRing.X, camera.View.Width / 2 - kEdgeDistance) };
        var reach = ring * toward;
        // An arrow that points to a corner stays in front of it.
        if (!arrow.IsStraight && distance < reach.Length()) reach = distance * toward;
        var nearest = sFigureDistance * toward;
        return reach.Length() < nearest.Length() ? nearest : reach;
    }

    /// <summary>Moves the arrow to a place. It slides there if it was on the ellipse and is now at its target, or the other way round.</summary>
    static void MoveTo(Arrow arrow, Vector2 place, bool isAtTarget)
    {
        bool wasAtTarget = !arrow.ArrowMoveToIn;
        if (isAtTarget != wasAtTarget)
        {
            arrow.ArrowMoveToIn = !isAtTarget;
            arrow.SlideEnd = Clock.AppNow + kSlideTime;
            arrow.Node.FlyTo(place.X, place.Y, kSlideTime);
        }
        else if (Clock.AppNow >= arrow.SlideEnd) arrow.Node.WorldPosition = place;
    }
}

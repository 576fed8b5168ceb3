using Protocol.Rooms;

namespace Client;

/// <summary>
/// The minimap or the large map, with the local player, allies, visible enemies and the storm. Characters outside the visible part are shown at its edge.
/// </summary>
public sealed class MinimapCameraFollow : Component
{
    const float kMaxPixelsPerUnit = 4, kMaxVisibleWidth = 90, kEighthTurn = MathF.PI / 4, kEdgeMargin = 9, kEdgeScale = 0.7f, kMyScale = 1.5f;
    const float kKillTime = 1.5f, kKillFadeTime = 1;
    /// <summary>Pixels of the map image for each unit of its size on the screen.</summary>
    const float kImageDetail = 1.5f;

    [Field] Image mPicture = null!;
    [Field] Template PlayerIcon_Prefab = null!;
    /// <summary>True for the large map, which shows everything at once.</summary>
    [Field] bool mIsWhole;

    readonly Dictionary<string, Image> dicOutterPlayer = [];
    readonly List<Image> mToyMarks = [];
    MapView? mMap;

    /// <summary>Size of the frame in which the map is visible.</summary>
    Vector2 mWindow;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        if (mMap is null && !TryDrawMap()) return;
        // The middle is what the camera shows: the local player, or the player they watch.
        if (Camera.Main is { } camera) CenterOn(ToMap(camera.Node.WorldPosition));
        if (PWTutorialGameManager.Instance is { } arena)
        {
            TryHeroDrawOutSidePlayerOnEdge();
            if (arena.mainPlayer is { } me) SetPlayerInMiniMap(PWTutorialGameManager.kMyId, me);
            return;
        }
        DrawOutSidePlayerOnEdge();
    }

    /// <summary>Updates the marks of all players.</summary>
    void DrawOutSidePlayerOnEdge()
    {
        foreach (var (id, figure) in Game.GameObjectData.PWPlayerDict)
            if (figure is PWPlayerController player && player.IsAlive()) SetPlayerInMiniMap(id, player);
    }

    /// <summary>Adds a mark for a fixed place to the minimap and the large map, whether they are open or not.</summary>
    public static List<Node> AddMark(Template sign, Vector2 world)
    {
        List<Node> marks = [];
        foreach (var map in Scenes.FindAll<MinimapCameraFollow>(includeInactive: true))
        {
            bool isDrawn = map.mMap is not null || map.TryDrawMap();
            if (isDrawn) marks.Add(map.AddAt(sign, world));
        }
        return marks;
    }

    Node AddAt(Template sign, Vector2 world)
    {
        var mark = Add(sign);
        mark.Rect!.Position = ToMap(world);
        return mark;
    }

    /// <summary>Adds a mark. Its position is that of its centre, counted from the lower left corner of the map.</summary>
    Node Add(Template sign)
    {
        var mark = sign.Make(mPicture.Node);
        mark.Rect!.Pivot = new(0.5f);
        return mark;
    }

    /// <summary>Converts a position in the world to one on the image, counted from its lower left corner.</summary>
    internal Vector2 ToMap(Vector2 world)
    {
        var bounds = mMap!.Layout!.Bounds;
        var at = mMap.Node.ToLocal(world);
        var size = mPicture.Rect.Size;
        return new((at.X - bounds.X) / bounds.Width * size.X, (at.Y - bounds.Y) / bounds.Height * size.Y);
    }

    /// <summary>Size of a unit of the world on the image; 0 until the map is drawn.</summary>
    internal float Scale => mMap?.Layout is { } layout ? mPicture.Rect.Size.X / layout.Bounds.Width : 0;

    /// <summary>Draws the map. The minimap fills its frame and may show only a part, the large map shows all. Returns false if no map is loaded.</summary>
    bool TryDrawMap()
    {
        if (Scenes.Find<MapView>() is not { Layout: { } layout } map) return false;
        mMap = map;
        var bounds = layout.Bounds;
        mWindow = mPicture.Rect.Size;
        float scaleToWidth = mWindow.X / bounds.Width;
        float scaleToHeight = mWindow.Y / bounds.Height;
        float scaleForAll = MathF.Min(scaleToWidth, scaleToHeight);
        float scaleToFill = MathF.Max(MathF.Max(scaleToWidth, scaleToHeight), mWindow.X / kMaxVisibleWidth);
        float scale = mIsWhole ? scaleForAll : scaleToFill;
        mPicture.Sprite = new Sprite(MapPainter.Paint(layout, MathF.Min(kMaxPixelsPerUnit, kImageDetail * scale)));
        mPicture.Rect.Size = new(bounds.Width * scale, bounds.Height * scale);
        // The panel of the large map fits the image.
        if (mIsWhole) Rect.Size += mPicture.Rect.Size - mWindow;
        return true;
    }

    /// <summary>Updates the marks of the toys, which are the enemies in tutorials and in the arena.</summary>
    void TryHeroDrawOutSidePlayerOnEdge()
    {
        while (mToyMarks.Count < Toy.All.Count)
        {
            mToyMarks.Add(Add(PlayerIcon_Prefab).Get<Image>()!);
            mToyMarks[^1].Sprite = Content.Get<Sprite>("minimap_enemy");
        }
        for (int i = 0; i < mToyMarks.Count; i++)
        {
            var mark = mToyMarks[i].Node;
            mark.Active = i < Toy.All.Count && Toy.All[i].Health.Current > 0;
            if (mark.Active) Move(mark, ToMap(Toy.All[i].Node.WorldPosition));
        }
    }

    void SetPlayerInMiniMap(string id, PWPlayerController player)
    {
        var mark = MarkOf(id, player);
        bool shown = player.IsOnMinimap && (player.minimapPlayerScript.IsFriend || IsNoticed(player, Game.GameData.State.GetActorPlayer(id)));
        bool disappears = mark.Active && !shown;
        mark.Active = shown;
        if (disappears && player.Character?.Condition == CharacterCondition.Dead) ShowKillEffect(mark.Rect!.Position);
        if (!shown) return;
        Move(mark, ToMap(player.Node.WorldPosition));
        if (!player.mainPlayer) return;
        mark.Scale = new(kMyScale);
        var facing = player.InputController.Facing.Direction;
        mark.Angle = MathF.Atan2(facing.Y, facing.X) * 180 / MathF.PI;
        // The local player's mark lies on top of the others.
        mark.Index = int.MaxValue;
    }

    /// <summary>The mark of a player, which is created when it is first needed.</summary>
    Node MarkOf(string id, PWPlayerController player)
    {
        if (dicOutterPlayer.TryGetValue(id, out var known)) return known.Node;
        var mark = Add(PlayerIcon_Prefab).Get<Image>()!;
        dicOutterPlayer[id] = mark;
        mark.Sprite = player.minimapPlayerScript.Mark;
        return mark.Node;
    }

    /// <summary>Moves a mark to a place. If the place is outside the visible part of the map, the mark is shown at the edge, and smaller.</summary>
    void Move(Node mark, Vector2 place)
    {
        var edge = EdgeTowards(place);
        mark.Rect!.Position = edge ?? place;
        mark.Scale = new(edge is null ? 1 : kEdgeScale);
    }

    /// <summary>Shows a mark for a moment where somebody was knocked out.</summary>
    void ShowKillEffect(Vector2 place)
    {
        var sign = Add(PlayerIcon_Prefab).Get<Image>()!;
        sign.Sprite = Content.Get<Sprite>("minimap_kill");
        sign.Node.Rect!.Position = place;
        sign.FadeTo(0, kKillFadeTime).After(kKillTime).OnEnd(() => sign.Node.Destroy());
    }

    /// <summary>Whether an enemy is shown: in a battle royale if they have just fired and aren't down, in other modes unless they hide in a bush.</summary>
    static bool IsNoticed(PWPlayerController enemy, Actor? actor)
    {
        if (Game.IsBRGameMode()) return enemy.InputController.Weapon.IsWeaponUse() && !actor.IsDown();
        return actor.GetPlayerHidden() is not { isHidden: true };
    }

    /// <summary>The point at the edge of the frame in the direction of a place; null if the place is visible.</summary>
    Vector2? EdgeTowards(Vector2 place)
    {
        // The place on the image that is now in the middle of the frame.
        var middle = mPicture.Rect.Size / 2 - mPicture.Rect.Position;
        var offset = place - middle;
        bool isVisible = MathF.Abs(offset.X) <= mWindow.X / 2 && MathF.Abs(offset.Y) <= mWindow.Y / 2;
        if (mIsWhole || isVisible) return null;
        return middle + PointOnSquare(offset) * (mWindow / 2 - new Vector2(kEdgeMargin));
    }

    /// <summary>Converts a direction to a point on the edge of a square whose sides are at -1 and 1. The point moves evenly with the angle.</summary>
    static Vector2 PointOnSquare(Vector2 direction)
    {
        // Angles are counted in eighths of a turn from the right, so the upper corners are at 1 and 3, and the lower ones at -1 and -3.
        float turn = MathF.Atan2(direction.Y, direction.X) / kEighthTurn;
        float fromRight = MathF.Abs(turn);
        float upOrDown = MathF.CopySign(1, turn);
        bool isOnRightSide = fromRight <= 1;
        if (isOnRightSide) return new(1, upOrDown * fromRight);
        bool isOnLeftSide = fromRight >= 3;
        if (isOnLeftSide) return new(-1, upOrDown * (4 - fromRight));
        // On the upper or the lower side.
        return new(2 - fromRight, upOrDown);
    }

    /// <summary>Moves the image so that a place is in the middle of the frame, or as close to it as the edges of the map allow.</summary>
    void CenterOn(Vector2 at)
    {
        var size = mPicture.Rect.Size;
        var maxShift = Vector2.Max(Vector2.Zero, (size - mWindow) / 2);
        mPicture.Rect.Position = Vector2.Clamp(size / 2 - at, -maxShift, maxShift);
    }
}

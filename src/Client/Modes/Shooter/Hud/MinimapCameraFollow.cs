using Protocol.Rooms;

namespace Client;

/// <summary>The map, small or whole: where I am, where my friends are, the enemies that do not hide, and how far the storm is.
/// Whoever is beyond the part that it shows stands at its edge.</summary>
public sealed class MinimapCameraFollow : Component
{
    const float kFinest = 4, kWidest = 90, kEighth = MathF.PI / 4, kRim = 9, kFar = 0.7f, kMe = 1.5f, kKillStays = 1.5f, kKillFades = 1;

    [Field] Image mPicture = null!;
    [Field] Template PlayerIcon_Prefab = null!;
    /// <summary>All of the map fits into its frame.</summary>
    [Field] bool mIsWhole;

    readonly Dictionary<string, Image> dicOutterPlayer = [];
    readonly List<Image> mToyMarks = [];
    MapView? mMap;
    Vector2 mWindow;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        if (mMap is null && !Open()) return;
        // it shows what I look at: myself, or whom I watch
        if (Camera.Main is { } camera) CenterOn(Place(camera.Node.WorldPosition));
        if (PWTutorialGameManager.Instance is { } arena)
        {
            TryHeroDrawOutSidePlayerOnEdge();
            if (arena.mainPlayer is { } me) SetPlayerInMiniMap(PWTutorialGameManager.kMyId, me);
            return;
        }
        DrawOutSidePlayerOnEdge();
    }

    void DrawOutSidePlayerOnEdge()
    {
        foreach (var (id, figure) in Game.GameObjectData.PWPlayerDict)
            if (figure is PWPlayerController player && player.IsAlive()) SetPlayerInMiniMap(id, player);
    }

    /// <summary>Puts a sign on a place that does not move, on the small map and on the whole one, whether they are open or not.</summary>
    public static List<Node> Mark(Template sign, Vector2 world) =>
        [.. Scenes.FindAll<MinimapCameraFollow>(inactive: true).Where(map => map.mMap is not null || map.Open()).Select(map => map.Lay(sign, world))];

    Node Lay(Template sign, Vector2 world)
    {
        var mark = Add(sign);
        mark.Rect!.Position = Place(world);
        return mark;
    }

    /// <summary>Counted from the lower left corner of the map, a sign lies with its middle on its place and turns about it.</summary>
    Node Add(Template sign)
    {
        var mark = sign.Make(mPicture.Node);
        mark.Rect!.Pivot = new(0.5f);
        return mark;
    }

    /// <summary>From the world to the picture, its lower left corner being 0,0.</summary>
    internal Vector2 Place(Vector2 world)
    {
        var bounds = mMap!.Layout!.Bounds;
        var at = mMap.Node.ToLocal(world);
        var size = mPicture.Rect.Size;
        return new((at.X - bounds.X) / bounds.Width * size.X, (at.Y - bounds.Y) / bounds.Height * size.Y);
    }

    internal float Scale => mMap is { Layout: { } layout } ? mPicture.Rect.Size.X / layout.Bounds.Width : 0;

    /// <summary>The picture fills its frame; of a large map the part round me is shown.</summary>
    bool Open()
    {
        if (Scenes.Find<MapView>() is not { Layout: { } layout } map) return false;
        mMap = map;
        var bounds = layout.Bounds;
        mWindow = mPicture.Rect.Size;
        var (across, up) = (mWindow.X / bounds.Width, mWindow.Y / bounds.Height);
        float scale = mIsWhole ? MathF.Min(across, up) : MathF.Max(MathF.Max(across, mWindow.X / kWidest), up);
        mPicture.Sprite = new Sprite(MapPainter.Paint(layout, MathF.Min(kFinest, 1.5f * scale)));
        mPicture.Rect.Size = new(bounds.Width * scale, bounds.Height * scale);
        if (mIsWhole) Rect.Size += mPicture.Rect.Size - mWindow;
        return true;
    }

    void TryHeroDrawOutSidePlayerOnEdge()
    {
        while (mToyMarks.Count < Toy.All.Count)
        {
            mToyMarks.Add(Add(PlayerIcon_Prefab).Get<Image>()!);
            mToyMarks[^1].Sprite = Content.Get<Sprite>("minimap_enemy");
        }
        for (int i = 0; i < mToyMarks.Count; i++)
            if (mToyMarks[i].Node.Active = i < Toy.All.Count && Toy.All[i].Health.Current > 0)
                Put(mToyMarks[i].Node, Place(Toy.All[i].Node.WorldPosition));
    }

    void SetPlayerInMiniMap(string id, PWPlayerController player)
    {
        if (!dicOutterPlayer.TryGetValue(id, out var mark))
        {
            mark = dicOutterPlayer[id] = Add(PlayerIcon_Prefab).Get<Image>()!;
            mark.Sprite = player.minimapPlayerScript.Mark;
        }
        bool shown = player.IsOnMinimap && (player.minimapPlayerScript.IsFriend || IsNoticed(player, Game.GameData.State.GetActorPlayer(id)));
        if (mark.Node.Active != shown)
        {
            mark.Node.Active = shown;
            if (!shown && player.Character?.Condition == CharacterCondition.Dead) ShowKillEffect(mark.Node.Rect!.Position);
        }
        if (!shown) return;
        Put(mark.Node, Place(player.Node.WorldPosition));
        if (!player.mainPlayer) return;
        mark.Node.Scale = new(kMe);
        var facing = player.InputController.Facing.Direction;
        mark.Node.Angle = MathF.Atan2(facing.Y, facing.X) * 180 / MathF.PI;
        mark.Node.Index = int.MaxValue;
    }

    /// <summary>At the edge a mark is smaller.</summary>
    void Put(Node mark, Vector2 place)
    {
        var edge = EdgeTowards(place);
        mark.Rect!.Position = edge ?? place;
        mark.Scale = new(edge is null ? 1 : kFar);
    }

    /// <summary>Whoever falls in sight leaves a sign there for a while.</summary>
    void ShowKillEffect(Vector2 place)
    {
        var sign = Add(PlayerIcon_Prefab).Get<Image>()!;
        sign.Sprite = Content.Get<Sprite>("minimap_kill");
        sign.Node.Rect!.Position = place;
        sign.FadeTo(0, kKillFades).After(kKillStays).OnEnd(() => sign.Node.Destroy());
    }

    /// <summary>Who hides is not on it; in a royale one betrays himself by his shots alone.</summary>
    static bool IsNoticed(PWPlayerController enemy, Actor? actor) =>
        Game.IsBRGameMode() ? enemy.InputController.Weapon.IsWeaponUse() && !actor.IsDown() : actor.GetPlayerHidden() is not { isHidden: true };

    /// <summary>The point of the frame that lies his way; null if he is within it.</summary>
    Vector2? EdgeTowards(Vector2 place)
    {
        var middle = mPicture.Rect.Size / 2 - mPicture.Rect.Position;
        var way = place - middle;
        if (mIsWhole || (MathF.Abs(way.X) <= mWindow.X / 2 && MathF.Abs(way.Y) <= mWindow.Y / 2)) return null;
        float turn = MathF.Atan2(way.Y, way.X) / kEighth, away = MathF.Abs(turn);
        var side = new Vector2(Math.Clamp(2 - away, -1, 1), MathF.CopySign(Math.Clamp(MathF.Min(away, 4 - away), 0, 1), turn));
        return middle + side * (mWindow / 2 - new Vector2(kRim));
    }

    void CenterOn(Vector2 at)
    {
        var size = mPicture.Rect.Size;
        var free = Vector2.Max(Vector2.Zero, (size - mWindow) / 2);
        mPicture.Rect.Position = Vector2.Clamp(size / 2 - at, -free, free);
    }
}

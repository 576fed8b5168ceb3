/*
 * Marks players on a painted picture of the map, refreshed in every frame. OnFrame retries Open
 * until a MapView with a layout exists; Open paints the picture and fits its size to the map. Show
 * relies on both, and keeps one mark per player id in mMarks for reuse.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The small map: where I am, where my friends are, and the enemies that do not hide.</summary>
public sealed class MatchMap : Component
{
    const float kFinest = 4;

    [Field] Image mPicture = null!;
    [Field] Template mMark = null!;

    readonly Dictionary<string, Image> mMarks = [];
    MapView? mMap;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        if (mMap is null && !Open()) return;
        foreach (var (id, figure) in Game.GameObjectData.PWPlayerDict)
            if (figure is PWPlayerController player && player.IsAlive()) Show(id, player);
    }

    bool Open()
    {
        if (Scenes.Find<MapView>() is not { Layout: { } layout } map) return false;
        mMap = map;
        var bounds = layout.Bounds;
        var size = mPicture.Rect.Size;
        // Paints for the larger ratio, capped at kFinest pixels per unit: a 300x200 picture of a
        // 100x50 map gives 1.5 * 4 = 6, so 4. The size below uses the smaller ratio, 3, giving
        // 300x150 without distortion.
        mPicture.Sprite = new Sprite(MapPainter.Paint(layout, MathF.Min(kFinest, 1.5f * MathF.Max(size.X / bounds.Width, size.Y / bounds.Height))));
        float fit = MathF.Min(size.X / bounds.Width, size.Y / bounds.Height);
        mPicture.Rect.Size = new(bounds.Width * fit, bounds.Height * fit);
        return true;
    }

    void Show(string id, PWPlayerController player)
    {
        if (!mMarks.TryGetValue(id, out var mark))
        {
            mark = mMarks[id] = mMark.Make(mPicture.Node).Get<Image>()!;
            mark.Sprite = Content.Get<Sprite>(player.mainPlayer ? "minimap_me" : player.Player.IsInMySquad() ? "minimap_mate" : "minimap_enemy");
        }
        bool friend = player.mainPlayer || player.Player.IsInMySquad();
        // A missing or dead character hides even a friend's mark. Enemies never appear in a battle
        // royale; elsewhere they do unless isHidden is true, so an absent hidden state counts as
        // visible.
        bool shown = player.Character is { Condition: not CharacterCondition.Dead }
            && (friend || (!Game.IsBRGameMode() && Game.GameData.State.GetActorPlayer(id).GetPlayerHidden() is not { isHidden: true }));
        if (mark.Node.Active != shown) mark.Node.Active = shown;
        if (!shown) return;
        var bounds = mMap!.Layout!.Bounds;
        var at = mMap.Node.ToLocal(player.Node.WorldPosition);
        var size = mPicture.Rect.Size;
        // Scales the share of the bounds to the picture: with bounds from -50 and 100 wide, x = 0
        // lands at 150 of 300.
        mark.Node.Rect!.Position = new((at.X - bounds.X) / bounds.Width * size.X, (at.Y - bounds.Y) / bounds.Height * size.Y);
        if (player.mainPlayer) mark.Node.Angle = MathF.Atan2(player.InputController.Facing.Direction.Y, player.InputController.Facing.Direction.X) * 180 / MathF.PI;
    }
}

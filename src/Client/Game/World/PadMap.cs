using Protocol.Rooms;

namespace Client;

/// <summary>The small map in the task list, with the player's tasks, repairs and the player's position.</summary>
public sealed class PadMap : Component
{
    const float kIconSize = 34, kSmallRoomIconSize = 28, kHeadSize = 40;

    /// <summary>Width of this map, divided by the width of the large one in <see cref="DollsHouse"/>.</summary>
    const float kScale = 505 / 1219f;

    [Field] Image imgMapImage = null!;
    [Field] Sprite spriteM = null!, spriteJB = null!;
    [Field] Template prfb_TaskiCon = null!, prfb_PlayeriCon = null!, prfb_DevilHead = null!;
    [Field] Sprite mRepairIcon = null!;

    readonly List<Node> mIcons = [];
    Node? mPlayer;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        imgMapImage.Sprite = DollsHouse.IsPrison ? spriteJB : spriteM;
        Redraw();
    }

    public void Redraw()
    {
        foreach (var icon in mIcons) icon.Destroy();
        mIcons.Clear();
        if (!Node.IsActive || MatchFamilies.Current is not { } family) return;
        float size = DollsHouse.IsPrison ? kSmallRoomIconSize : kIconSize;
        List<Box> taken = [];
        foreach (var sign in family.MapSigns)
        {
            if (!sign.IsToDo) continue;
            var icon = prfb_TaskiCon.Make(imgMapImage.Node);
            icon.Rect!.Size = new(size);
            if (sign.Kind != MapSignKind.Task) icon.Get<Image>()!.Sprite = mRepairIcon;
            // DollsHouse measures in units of the large map.
            var place = DollsHouse.PlaceInRoom(sign.At, new(size / kScale), taken);
            taken.Add(DollsHouse.BoxAt(place, icon.Rect.Size / kScale));
            icon.Rect.Position = place * kScale;
            mIcons.Add(icon);
        }
        // The player's head comes in front of all icons.
        mPlayer?.Index = int.MaxValue;
    }

    protected override void OnFrame()
    {
        if (Game.GetMyClassicFigure() is not { } me) return;
        if (mPlayer is null)
        {
            mPlayer = MiniMapScreen.MakeMe(prfb_PlayeriCon, prfb_DevilHead, imgMapImage.Node);
            mPlayer.Rect!.Size = new(kHeadSize);
        }
        mPlayer.Rect!.Position = DollsHouse.PlaceOf(me.Node.WorldPosition) * kScale;
    }
}

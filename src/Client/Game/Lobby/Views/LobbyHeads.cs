using Protocol.Rooms;

namespace Client;

/// <summary>Shows a head icon for each seat of the lobby, in two rows. In modes with two teams, each team has a row.</summary>
public sealed class LobbyHeads : Component
{
    /// <summary>A new player's icon appears enlarged. It shrinks to its usual size after <see cref="kPopDelay"/> seconds, when the figure has landed.</summary>
    const float kPopScale = 1.25f, kPopTime = 0.2f, kPopDelay = 0.34f;
    const float kSmallHeadScale = 0.62f;
    const int kMaxLargeHeads = 8, kMinColumns = 4;

    /// <summary>Size of the area for all icons.</summary>
    [Field] Vector2 mRoom;

    /// <summary>Size of an icon, if there are at most <see cref="kMaxLargeHeads"/>.</summary>
    [Field] float mSize = 42;

    readonly List<Image> mHeads = [];
    readonly HashSet<int> mTaken = [];

    public void Show(List<Actor> players, int seatCount)
    {
        if (mHeads.Count != seatCount)
        {
            foreach (var head in mHeads) head.Node.Destroy();
            mHeads.Clear();
            for (var seat = 0; seat < seatCount; seat++) mHeads.Add(MakeHead(seat, seatCount));
        }
        var seats = players.Select(player => player.PositionIndex()?.Index ?? 0).ToHashSet();
        for (var seat = 0; seat < mHeads.Count; seat++)
        {
            bool isTaken = seats.Contains(seat);
            bool isNewlyTaken = isTaken && !mTaken.Contains(seat);
            string look = isTaken ? LobbySeatLook.SideOf(seat) : "free";
            mHeads[seat].Sprite = Content.Get<Sprite>("lobby_head_" + look);
            if (isTaken) mTaken.Add(seat);
            else mTaken.Remove(seat);
            if (isNewlyTaken) Pop(mHeads[seat].Node);
        }
    }

    static void Pop(Node head)
    {
        head.Scale = new(kPopScale);
        head.ScaleTo(1, 1, kPopTime).After(kPopDelay);
    }

    Image MakeHead(int seat, int seatCount)
    {
        int columns = (seatCount + 1) / 2;
        float pitch = mRoom.X / Math.Max(columns, kMinColumns);
        float size = seatCount <= kMaxLargeHeads ? mSize : mSize * kSmallHeadScale;
        int column = seat / 2;
        bool isInUpperRow = seat % 2 == 0;
        float rowY = mRoom.Y / 4;
        var head = new Node($"Head {seat}", Node).Add<Image>();
        head.Touchable = false;
        head.Rect.AnchorMin = new(0, 0.5f);
        head.Rect.AnchorMax = new(0, 0.5f);
        head.Rect.Size = new(size);
        head.Rect.Position = new((column + 0.5f) * pitch, isInUpperRow ? rowY : -rowY);
        return head;
    }
}

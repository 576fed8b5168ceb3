/*
 * Counts items of one type and redraws the text and tick after each change. Init selects the type
 * and icon but leaves the count alone.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Counter for the cookies or marbles that have been collected. Shows a tick once there are enough.</summary>
public sealed class SILCollectableScript : Component
{
    const int iMax = 10;

    [Field] Sprite spriteManble = null!, spriteCookie = null!;
    [Field] Image imageIcon = null!;
    [Field] Label txtCount = null!;
    [Field] Node imageTick = null!;

    MapItemType collectableType;
    int iItemCount;

    public void Init(MapItemType collectableType)
    {
        this.collectableType = collectableType;
        // Every type other than COOKIE gets the other sprite.
        imageIcon.Sprite = collectableType == MapItemType.COOKIE ? spriteCookie : spriteManble;
        Show();
    }

    public void UpdateCountByOne(MapItemType collectableType)
    {
        // Callers may pass any type, as only the matching one counts.
        if (collectableType != this.collectableType) return;
        iItemCount++;
        Show();
    }

    void Show()
    {
        txtCount.Text = string.Create(CultureInfo.InvariantCulture, $"{iItemCount}/{iMax}");
        // The count isn't capped: an eleventh item shows "11/10" and keeps the tick.
        imageTick.Active = iItemCount >= iMax;
    }
}

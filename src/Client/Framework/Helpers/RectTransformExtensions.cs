namespace Client;

/// <summary>Sets how far the edges of a stretched rectangle are inside those of its parent.</summary>
public static class RectTransformExtensions
{
    public static Rect Left(this Rect rect, float x)
    {
        rect.OffsetMin = rect.OffsetMin with { X = x };
        return rect;
    }

    public static Rect Right(this Rect rect, float x)
    {
        rect.OffsetMax = rect.OffsetMax with { X = -x };
        return rect;
    }

    public static Rect Bottom(this Rect rect, float y)
    {
        rect.OffsetMin = rect.OffsetMin with { Y = y };
        return rect;
    }

    public static Rect Top(this Rect rect, float y)
    {
        rect.OffsetMax = rect.OffsetMax with { Y = -y };
        return rect;
    }
}

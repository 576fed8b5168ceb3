namespace Client;

/// <summary>Base class that shows messages about other players at the left edge. Up to four are shown at a time, as nobody could read more.</summary>
public abstract class RoundToasts : Component
{
    const float kToastHeight = 96;
    const int MaxShownCount = 4;

    [Field] Template mToast = null!;

    readonly RoundToast?[] mShown = new RoundToast?[MaxShownCount];

    /// <summary>Slides in a new message. Returns null if there is no room for it.</summary>
    protected RoundToast? Add()
    {
        int place = Array.IndexOf(mShown, null);
        if (place < 0) return null;
        var toast = mToast.Make(Node).Get<RoundToast>()!;
        mShown[place] = toast;
        toast.Slide(-place * kToastHeight, () => ReduceCount(place));
        return toast;
    }

    void ReduceCount(int place) => mShown[place] = null;
}

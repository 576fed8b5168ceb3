namespace Client;

/// <summary>Short news at the left edge of how others fare; more than four at a time nobody could read.</summary>
public abstract class RoundToasts : Component
{
    const float kHigh = 96;
    const int MaxShownCount = 4;

    [Field] Template mToast = null!;

    readonly RoundToast?[] mShown = new RoundToast?[MaxShownCount];

    /// <summary>Slides a new one in; null if there is no room.</summary>
    protected RoundToast? Add()
    {
        int place = Array.IndexOf(mShown, null);
        if (place < 0) return null;
        var toast = mToast.Make(Node).Get<RoundToast>()!;
        mShown[place] = toast;
        toast.Slide(-place * kHigh, () => ReduceCount(place));
        return toast;
    }

    void ReduceCount(int place) => mShown[place] = null;
}

namespace Client;

/// <summary>Short news at the left edge of how others fare; more than four at a time nobody could read.</summary>
public sealed class RoundToasts : Component
{
    const float kHigh = 96, kSlide = 0.5f, kAway = -520;
    const int MaxShownCount = 4, Lifetime = 3;

    [Field] Template mToast = null!;

    readonly List<Node> mShown = [];

    public void Show(Sprite picture, string words)
    {
        if (mShown.Count >= MaxShownCount) return;
        int place = Enumerable.Range(0, MaxShownCount).First(free => !mShown.Exists(toast => MathF.Abs(toast.Position.Y + free * kHigh) < 1));
        var toast = mToast.Make(Node);
        toast.GetBelow<Label>()!.Text = words;
        toast.Find("Picture")!.Get<Image>()!.Sprite = picture;
        toast.Position = new(kAway, -place * kHigh);
        mShown.Add(toast);
        toast.MoveTo(0, null, kSlide).With(Ease.OutBack);
        toast.MoveTo(kAway, null, kSlide).After(Lifetime).OnEnd(() =>
        {
            mShown.Remove(toast);
            toast.Destroy();
        });
    }
}

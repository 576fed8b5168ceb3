namespace JB_MiniTasks.LocateTheCar;

/// <summary>A car in the garage, or a player on the field.</summary>
public sealed class LTC_Car : Component
{
    [Field] Image? CarImage;
    [Field] Skeleton? CopCarSkeleton;

    /// <summary>Colour of a player. White leaves the figure as it is.</summary>
    [Field] Color mDye = Color.White;

    /// <summary>Called with true when the spotlight reaches the car or player, and with false when it moves away.</summary>
    public Action<LTC_Car, bool>? Callback { get; set; }

    protected override void OnEnabled()
    {
        if (CopCarSkeleton is null || mDye == Color.White) return;
        CopCarSkeleton.Tone("base", mDye);
        CopCarSkeleton.Tone("shadow", Color.Mix(mDye, new Color(0, 0, 0), 0.25f));
        CopCarSkeleton.Tone("highlight", Color.Mix(mDye, Color.White, 0.4f));
    }

    public void Paint(Color color) => CarImage?.Color = color;

    public void Play(string clip, bool loop) => CopCarSkeleton?.Play(track: 0, clip, loop);

    protected override void OnTriggerEnter(Collider other) => ReportContact(other, entered: true);
    protected override void OnTriggerLeave(Collider other) => ReportContact(other, entered: false);

    void ReportContact(Collider other, bool entered)
    {
        // Contacts with other cars or players don't count.
        if (other.Node.Get<LTC_Car>() is null) Callback?.Invoke(this, entered);
    }
}

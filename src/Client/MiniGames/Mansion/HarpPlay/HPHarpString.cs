namespace QZ_MiniTasks.HarpPlay;

/// <summary>One string of the harp.</summary>
public sealed class HPHarpString : Component
{
    [Field] int mStringId = -1;
    [Field] Touch mHarpStringButton = null!;
    [Field] Skeleton mHarpStringAnim = null!;
    [Field] Sound mHarpNotesClip = null!;

    public int Id => mStringId;
    public Action<HPHarpString>? Pressed { get; set; }

    protected override void OnCreated() => mHarpStringButton.Pressed += () => Safely.Call(Pressed, this);

    protected override void OnEnabled() => mHarpStringAnim.Color = Color.White;

    protected override void OnDisabled() => QZ_SoundManager.Instance.StopAudioClip(mHarpNotesClip);

    /// <summary>Plays the string's note and highlights the string.</summary>
    public void ShowSequencePlayAnim(float time, Color color)
    {
        QZ_SoundManager.Instance.PlayAudioClip(mHarpNotesClip);
        ShowHighlightAnim(time, color);
    }

    /// <summary>Lets the string swing and change its colour, without a note.</summary>
    /// <param name="time">Seconds for the change to the colour. The change back to white takes as long.</param>
    public void ShowHighlightAnim(float time, Color color)
    {
        mHarpStringAnim.Play(track: 0, "long_string", loop: false);
        mHarpStringAnim.Queue(track: 0, "idle", loop: true);
        Tween.StopAll(mHarpStringAnim.Node);
        Tween.Row(mHarpStringAnim.TintTo(color, time), mHarpStringAnim.TintTo(Color.White, time));
    }
}

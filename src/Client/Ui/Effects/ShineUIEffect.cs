/*
 * Slides an image from one side of the rect to the other in an endless tween. StartShine stores
 * the delay, puts the image at the start and schedules Sweep, which builds the tween. Disabling
 * stops both, and enabling measures the rect again and restarts if a delay was stored.
 */
namespace Client;

/// <summary>A shine that runs across a button or card at intervals.</summary>
public sealed class ShineUIEffect : Component
{
    [Field] Image m_shine = null!;
    [Field] GradientEffect? m_gradient;
    [Field] Ease m_ease = Ease.Linear;
    [Field] float m_startOffset = 150;
    [Field] float m_duration = 0.25f;
    [Field] float m_delay = 1;

    float m_orginPos, m_targetPos;
    float? mStartDelay;
    Tween? mSweep;

    protected override void OnEnabled()
    {
        // A width of 200 and an offset of 150 give a sweep from -250 to 250.
        m_targetPos = Rect.Size.X / 2 + m_startOffset;
        m_orginPos = -m_targetPos;
        if (mStartDelay is { } delay) StartShine(delay);
    }

    protected override void OnDisabled() => StopSweep();

    public void StartShine(float delay)
    {
        mStartDelay = delay;
        StopSweep();
        m_shine.Rect.Position = m_shine.Rect.Position with { X = m_orginPos };
        Schedule(Sweep, delay);
    }

    public void EnableBlurr(bool value)
    {
        if (m_gradient != null) m_gradient.Enabled = value;
    }

    public void SetShineImage(Sprite sprite)
    {
        m_shine.Color = Color.White;
        m_shine.Sprite = sprite;
    }

    public void SetTextureColor(Color top, Color middle, Color bottom)
    {
        if (m_gradient != null) m_gradient.Gradient = new Gradient { Colors = [(0, top), (0.5f, middle), (0.75f, bottom)] };
    }

    void Sweep()
    {
        var crossing = m_shine.Rect.SlideTo(m_targetPos, y: null, m_duration).With(m_ease);
        // The wait is inside the loop, so m_delay passes before the first crossing too, on top of
        // the start delay.
        mSweep = Tween.Row(Tween.Wait(m_delay), crossing).Loop(times: -1);
    }

    void StopSweep()
    {
        // Sweep may still be waiting for its delay; left scheduled, it would add a second tween
        // after a restart.
        Unschedule(Sweep);
        mSweep?.Stop();
    }
}

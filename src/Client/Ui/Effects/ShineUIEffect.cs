namespace Client;

/// <summary>A gleam that runs across a button now and then.</summary>
public sealed class ShineUIEffect : Component
{
    [Field] Rect m_shine = null!;
    [Field] Rect m_parent = null!;
    [Field] float m_startOffset = 150;
    [Field] float m_duration = 0.25f;
    [Field] float m_delay = 1;
    Tween? mSweep;

    protected override void OnEnabled()
    {
        float way = m_parent.Size.X / 2 + m_startOffset;
        m_shine.Position = m_shine.Position with { X = -way };
        mSweep = Tween.Row(Tween.Wait(m_delay), m_shine.SlideTo(way, null, m_duration).With(Ease.Linear)).Loop(-1);
    }

    protected override void OnDisabled() => mSweep?.Stop();
}

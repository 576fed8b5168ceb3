/*
 * Makes the shine from a template under its own node and hands its settings over once, when the
 * component is created.
 */
namespace Client;

/// <summary>Adds a shine effect to its node.</summary>
public sealed class ShineEffectCreator : Component
{
    [Field] Template m_shineEffect = null!;
    [Field] bool m_showBlurr;
    [Field] Sprite? m_shineSprite;
    [Field] float m_startDelay;

    ShineUIEffect? mShine;

    protected override void OnCreated()
    {
        mShine = m_shineEffect.Make(Node).Get<ShineUIEffect>()!;
        mShine.EnableBlurr(m_showBlurr);
        mShine.StartShine(m_startDelay);
        if (m_shineSprite != null) mShine.SetShineImage(m_shineSprite);
    }

    public void EnableBlurr(bool value)
    {
        m_showBlurr = value;
        // Before OnCreated there is no shine yet; the stored value is then applied when it is
        // made.
        mShine?.EnableBlurr(value);
    }
}

namespace Client;

/// <summary>Makes a piece of furniture bounce when it appears in the shop's preview.</summary>
public sealed class ItemAnimationScript : Component
{
    [Field] float m_animStrength = 0.1f;
    [Field] float m_duration = 0.6f;
    [Field] int m_numTimesToAnim = 8;
    [Field] float m_elasticity = 0.5f;

    public void PlayAnimation()
    {
        Tween.StopAll(Node);
        Node.Punch(new(m_animStrength), m_duration, m_numTimesToAnim, m_elasticity);
    }
}

/*
 * Passes each request on to the node, the hand's image or the Animator. Visibility is the node's
 * own active state, and subclasses may override how it is shown and hidden.
 */
namespace Client;

/// <summary>The tutorial's hand: taps or swipes where the player should.</summary>
public class HandPointerView : Component
{
    [Field] protected Animator m_animator = null!;
    [Field] protected Node? m_handImg;

    public virtual bool isVisible => Node.IsActive;

    public virtual void Show() => Node.Active = true;
    public virtual void Hide() => Node.Active = false;

    public void RotateHand(float angle)
    {
        if (m_handImg != null) m_handImg.Angle = angle;
    }

    public void SetAnimationType(AnimType type)
    {
        // Left and right share one trigger, as do up and down, so the type alone does not tell the
        // Animator which way to swipe.
        if (type is AnimType.Click) m_animator.Trigger("Click");
        else if (type is AnimType.SwipeLeft or AnimType.SwipeRight) m_animator.Trigger("HorizontalSwipe");
        else if (type is AnimType.SwipeUp or AnimType.SwipeDown) m_animator.Trigger("VerticalSwipe");
    }
}

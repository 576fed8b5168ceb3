namespace Client;

/// <summary>Sets the skin and the animation of a hero's figure.</summary>
public interface IHeroAnimator
{
    void SetSkin(string? skinName, string initAnimation);
    void SetAnimation(int trackIndex, string animation, bool loop);
}

namespace Client;

/// <summary>Dresses and moves one figure of a hero.</summary>
public interface IHeroAnimator
{
    void SetSkin(string? skinName, string initAnimation);
    void SetAnimation(int trackIndex, string animation, bool loop);
}

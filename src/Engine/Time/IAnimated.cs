namespace Engine;

/// <summary>A component that the engine moves on after the game's own code of a frame: animators, skeletons, particles, sounds.</summary>
interface IAnimated
{
    void Advance(float gameSeconds);
}

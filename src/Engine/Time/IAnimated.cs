namespace Engine;

/// <summary>A component that moves by itself after the game's own work of a frame: animators, skeletons, particles.</summary>
interface IAnimated
{
    void Advance(float gameSeconds);
}

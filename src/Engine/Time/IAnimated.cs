namespace Engine;

/// <summary>A component that the engine advances between <c>OnFrame</c> and <c>OnLateFrame</c>: animators, skeletons, particles, sounds.</summary>
interface IAnimated
{
    void Advance(float gameSeconds);
}

namespace Engine;

/// <summary>A component that the engine advances between <c>OnFrame</c> and <c>OnLateFrame</c>, such as an animator.</summary>
interface IAnimated
{
    void Advance(float gameSeconds);
}

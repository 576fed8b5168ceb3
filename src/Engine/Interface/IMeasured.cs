namespace Engine;

/// <summary>A graphic whose content has a size of its own, so that its node can fit it.</summary>
interface IMeasured
{
    /// <summary>Width at which the content neither wraps nor shrinks.</summary>
    float WantedWidth { get; }

    float HeightFor(float width);
}

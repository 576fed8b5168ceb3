namespace Engine;

/// <summary>A graphic whose content has a size of its own, so that its node can fit it.</summary>
interface IMeasured
{
    /// <summary>The width at which nothing must wrap or shrink.</summary>
    float WantedWidth { get; }

    float HeightFor(float width);
}

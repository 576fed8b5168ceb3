namespace Client;

/// <summary>Settings for one kind of ad of a provider.</summary>
public interface IAdFormatSetting
{
    bool IsActive { get; }
    bool HasPlacement(string placementId);

    /// <summary>The provider's own id for the placement; empty if no ads are shown there.</summary>
    string GetPlacement(string placementId);
}

namespace Client;

/// <summary>Where one kind of advertisement may be shown.</summary>
public interface IAdFormatSetting
{
    bool IsActive { get; }
    bool HasPlacement(string placementId);

    /// <summary>The provider's own name of the place; empty where nothing may be shown.</summary>
    string GetPlacement(string placementId);
}

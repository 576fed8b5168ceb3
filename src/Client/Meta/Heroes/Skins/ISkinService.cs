namespace Client;

/// <summary>Everything about the other looks of heroes.</summary>
public interface ISkinService
{
    ISkinConfiguration Configuration { get; }
    string GetEquippedSkinId(string baseId, IPlayerItemInventory? inventory);
}

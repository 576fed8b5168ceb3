namespace Client;

/// <summary>Tells the player, among the results of a match, that a hero can be upgraded.</summary>
public sealed class UpgradeAvatarScript : UpgradeNotice
{
    protected override void Hide() => Node.Active = false;
}

namespace Client;

/// <summary>The notice of a hero who could grow, among the results of a match.</summary>
public sealed class UpgradeAvatarScript : UpgradeNotice
{
    protected override void Leave() => Node.Active = false;
}

using System.Collections;

namespace Client;

/// <summary>Shows a collected power-up beside the local player, and lets it fly to its place in the HUD.</summary>
public sealed class PowerUpCollectScript : TokenCollectScript
{
    [Field] float initDelay = 1;
    [Field] List<Image> mIcons = [];
    [Field] Label mName = null!;

    /// <param name="type">One of the ids in <see cref="Powerup"/>.</param>
    public void Show(string type)
    {
        var icon = Content.Get<Sprite>(PWPowerUpSkinnerConfig.Of(type)?.PowerUpIcon ?? "");
        foreach (var image in mIcons) image.Sprite = icon;
        // In scenes without a room, a panel explains the power-up.
        mName.Text = MyPumbleWarsManager.Instance is { OfflineMode: true } ? "" : MyPumbleWarsManager.GetPowerName(type).ToUpperInvariant();
    }

    protected override IEnumerator Collect()
    {
        HideParts();
        yield return null;
        m_collectTokenInit.Active = true;
        m_collectTokenInit.Punch(new(0.4f, 0.4f), time: 0.4f);
        yield return Wait.Seconds(initDelay);
        m_collectTokenMove.Active = m_moveToken.Node.Active = true;
        yield return Fly();
    }
}

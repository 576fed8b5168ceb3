using Protocol.Rooms;

namespace Client;

/// <summary>The crown that a squad has just won, on its cushion. Flies to its place in the header.</summary>
public sealed class FlyingCrown : Component
{
    const float kFlyTime = 1, kNormalScale = 0.42f, kDecidingScale = 0.5f;

    [Field] Image m_crownCusionBaseImg = null!, m_metalCrownImg = null!;
    [Field] Sprite m_pumbleCusionBaseImg = null!, m_guardCusionBaseImg = null!, m_gemStoneCrown = null!, m_normalCrown = null!;
    [Field] Node mSparkles = null!;
    [Field] Sound mLands = null!;

    /// <summary>Shows a squad's newest crown, which flies to its slot in the header after a delay.</summary>
    public void Fly(PlayerRole squad, HeaderCrownInfo header, float delay, Action? landed = null)
    {
        bool decides = HeaderCrownInfo.IsDeciding(squad);
        m_crownCusionBaseImg.Sprite = squad == PlayerRole.PUMBLE ? m_pumbleCusionBaseImg : m_guardCusionBaseImg;
        m_metalCrownImg.Sprite = decides ? m_gemStoneCrown : m_normalCrown;
        Node.Active = mSparkles.Active = true;
        int slot = HeaderCrownInfo.NewestSlotOf(squad);
        var to = header.PlaceOf(slot);
        float size = decides ? kDecidingScale : kNormalScale;
        Node.FlyTo(to.X, to.Y, kFlyTime).After(delay).With(Ease.InOutBack);
        Node.ScaleTo(size, size, kFlyTime).After(delay).OnEnd(() =>
        {
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside(mLands.Name);
            header.UpdateCrownInforFor(slot, squad);
            Node.Active = false;
            Safely.Call(landed);
        });
    }
}

using Protocol.Rooms;

namespace Client;

/// <summary>A plain button for a mode, with the name of its map.</summary>
public sealed class ModeOptionButtons : Component
{
    [Field] CustomButtonView m_modeBtn = null!;
    [Field] Label m_gameModeTxt = null!;
    [Field] Label m_mapTxt = null!;

    Action<GameEventEntryDetail?>? m_callback;
    GameEventEntryDetail? m_details;

    /// <param name="details">The event that the button stands for; null for a random mode.</param>
    public void SetModeInfo(GameEventEntryDetail? details, Action<GameEventEntryDetail?> callback)
    {
        m_details = details;
        m_callback = callback;
        m_gameModeTxt.Text = ScriptLocalization.Get(details?.eventEntry?.Title ?? "RANDOM MODE").ToUpperInvariant();
        m_mapTxt.Text = details?.eventCustomData is { } custom ? QZ_UtilityClass.GetMapName((GameMap)custom.Map) : ScriptLocalization.Get("RANDOM MAP");
    }

    protected override void OnCreated() => m_modeBtn.Init(text: "", OnModeBtnTap);

    void OnModeBtnTap() => m_callback?.Invoke(m_details);
}

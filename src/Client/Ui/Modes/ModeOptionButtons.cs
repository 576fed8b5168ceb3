using Protocol.Rooms;

namespace Client;

/// <summary>A mode as a plain button, with the map that it is played on.</summary>
public sealed class ModeOptionButtons : Component
{
    [Field] CustomButtonView m_modeBtn = null!;
    [Field] Label m_gameModeTxt = null!;
    [Field] Label m_mapTxt = null!;

    Action<GameEventEntryDetail?>? m_callback;
    GameEventEntryDetail? m_details;

    /// <param name="details">Null for whatever comes.</param>
    public void SetModeInfo(GameEventEntryDetail? details, Action<GameEventEntryDetail?> callback)
    {
        (m_details, m_callback) = (details, callback);
        m_gameModeTxt.Text = ScriptLocalization.Get(details?.eventEntry?.Title ?? "RANDOM MODE").ToUpperInvariant();
        m_mapTxt.Text = details?.eventCustomData is { } custom ? QZ_UtilityClass.GetMapName((GameMap)custom.Map) : ScriptLocalization.Get("RANDOM MAP");
    }

    protected override void OnCreated() => m_modeBtn.Init("", OnModeBtnTap);

    void OnModeBtnTap() => m_callback?.Invoke(m_details);
}

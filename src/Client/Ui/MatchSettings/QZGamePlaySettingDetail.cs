/*
 * Keeps the layout list of QZGameSettingDetails, which has to be taken again through Reload after
 * the file is read anew.
 */
namespace Client;

/// <summary>The current layout of the match settings.</summary>
public sealed class QZGamePlaySettingDetail
{
    static QZGamePlaySettingDetail? _instance;

    List<GamePlaySettingDetail>? gamePlaySettingDetails;

    QZGamePlaySettingDetail() => Reload();

    /// <summary>
    /// Uses only the first layout; a missing or empty list gives a new object instead of null.
    /// </summary>
    public GamePlaySettingDetail GamePlaySettingDetails => gamePlaySettingDetails?.FirstOrDefault() ?? new();

    public static QZGamePlaySettingDetail GetInstance() => _instance ??= new();

    public void Reload() => gamePlaySettingDetails = QZGameSettingDetails.GetInstance().GameSettingUILayoutDetails;
}

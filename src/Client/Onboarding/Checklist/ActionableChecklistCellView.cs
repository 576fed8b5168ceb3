using System.Text.Json;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Client;

/// <summary>A condition, shown as a padlock. A tap on it leads the player to where the condition can be met.</summary>
public sealed class ActionableChecklistCellView : StaticChecklistCellView
{
    [Field] Button m_button = null!;

    protected override void OnCreated() => m_button.Tapped += () =>
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_button.Node, AudioClipHandler.ClickDefault, Follow);

    void Follow()
    {
        if (mCheckListData.action.ValueKind == JsonValueKind.Object)
            DeeplinkManager.ProcessDeeplinkData(VLDeeplinkData.FromJSONString(mCheckListData.action.GetRawText()));
        if (this.IsAlive()) SetCheckBoxState();
    }
}

/*
 * Looks up the topic names and phrases of six quick chat sets in the game's texts, and yields one
 * line for each that isn't found. Calling FindProblems loads the sets, but the lookups run only
 * while the caller enumerates the result.
 */
namespace Client;

/// <summary>Checks that the game's texts include the topics and phrases of the quick chat.</summary>
sealed class PhraseCheck : IChecksContent
{
    public IEnumerable<string> FindProblems() => Problems(QuickChatManager.GetInstance().All)
        .Concat(Problems(QuickChatGhostGamePlayManager.GetInstance().Items))
        .Concat(Problems(QuickChatHideSeekManager.GetInstance().Items))
        .Concat(Problems(QuickChatJailbreakManager.GetInstance().Items))
        .Concat(Problems(QuickChatLobbyManager.GetInstance().Items))
        .Concat(Problems(QuickChatSRLobbyManager.GetInstance().Items));

    static IEnumerable<string> Problems(List<QuickChaItem> topics)
    {
        // Names and phrases are checked independently: a topic with a missing name and two missing
        // phrases gives three problems.
        foreach (var topic in topics)
        {
            if (IsMissing(topic.Name)) yield return Problem(topic.Id, topic.Name);
            foreach (var phrase in topic.SubCategory)
                if (IsMissing(phrase.ActualSubMsg)) yield return Problem(phrase.SubId, phrase.ActualSubMsg);
        }
    }

    static bool IsMissing(string words) => Texts.Find(words) is null;
    static string Problem(string id, string words) => $"{id} says \"{words}\", which is no text";
}

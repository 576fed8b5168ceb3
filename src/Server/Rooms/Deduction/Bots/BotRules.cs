namespace Server.Rooms.Deduction.Bots;

/// <summary>How the bots of the hidden-role modes play.</summary>
/// <param name="TaskSeconds">They stand so long at a task.</param>
/// <param name="Finds">So near they have to come to a body to notice it.</param>
/// <param name="Strolls">Chance that one takes a walk between two tasks.</param>
public sealed record BotRules(double[] TaskSeconds, double Strolls, double Finds, double Reports, BotRules.SuspicionRules Suspicion, BotRules.VoteRules Votes,
    BotRules.TalkRules Talk, BotRules.DevilRules Devil, BotRules.MendRules Mend, BotRules.HearsayRules Hearsay)
{
    /// <summary>Weights of evidence, as logarithms of odds.</summary>
    /// <param name="Near">Units between two who are together.</param>
    /// <param name="Lately">What was longer ago proves nothing.</param>
    /// <param name="Together">Whom they saw so many seconds ago was with them.</param>
    /// <param name="Bare">Share of an accusation's weight when neither the meeting was called for it nor a place is named.</param>
    /// <param name="Wrong">What is left of somebody's word when he was wrong.</param>
    /// <param name="Right">By how much it grows when he was right.</param>
    /// <param name="Answered">Share of what was said against somebody that his answer takes away, where nobody saw him.</param>
    /// <param name="Holds">So many times as suspect another must be before they drop whom they have named.</param>
    /// <param name="Distrusts">Who is so many times as suspect as any other would be by lot is not believed.</param>
    /// <param name="Trusts">Who is less suspect than that is.</param>
    public sealed record SuspicionRules(float Near, double Lately, double Together, double WasNear, double FoundIt, double FindsAgain, double Alibi,
        double MovedBar, double Accused, double Bare, double Wrong, double Right, double Cleared, double Answered, double Holds, double Distrusts,
        double Trusts);

    /// <param name="Sure">They vote for whom they think a devil at least so likely.</param>
    /// <param name="Within">Seconds, from the first vote to the last one.</param>
    /// <param name="Listens">Seconds for which they wait for a player who has said nothing yet.</param>
    /// <param name="Answers">Seconds after a player's line in which the undecided answer instead of voting.</param>
    /// <param name="Types">Seconds for which a key that a player has pressed shows that he is writing.</param>
    /// <param name="Sentence">Seconds after which nobody waits for what he writes any more.</param>
    /// <param name="Closes">Share of the time for the vote in which they let players talk.</param>
    /// <param name="Talks">Seconds that they take longer as long as a player is undecided.</param>
    /// <param name="Looks">Seconds after which somebody who waits looks again whether he has to, and between his last word and his vote.</param>
    /// <param name="LastChance">Share of that which is enough when one mistake more loses the match.</param>
    public sealed record VoteRules(double Sure, double LastChance, double[] Within, double Listens, double Answers, double Types, double Sentence,
        double Closes, double Talks, double[] Looks);

    /// <param name="Every">Seconds between two lines.</param>
    /// <param name="Pause">So many there are at least, however many have something to say.</param>
    /// <param name="Rest">So many go by before somebody speaks again of his own accord.</param>
    /// <param name="Silence">After so many without a word somebody asks on, as long as a player thinks it over.</param>
    /// <param name="Stale">After so many nobody waits for an answer any more.</param>
    /// <param name="Answers">Chance that somebody who is blamed by another bot replies.</param>
    /// <param name="TellsWhere">Chance that somebody who suspects nobody says with whom he was, instead of asking another.</param>
    /// <param name="Notices">Chance that somebody who was in the same room has something to say to that.</param>
    /// <param name="Questions">So many times at a meeting bots ask somebody who was not blamed.</param>
    /// <param name="Sightings">So many times they tell of somebody who only came by.</param>
    /// <param name="Polls">So many times they ask each other for whom they vote.</param>
    /// <param name="Agree">So many say aloud that they only agree.</param>
    /// <param name="Friend">Whom they saw for this share of the last seconds they can vouch for.</param>
    /// <param name="Vouches">Chance that they do so unasked.</param>
    public sealed record TalkRules(double[] Every, double Pause, double Rest, double Silence, double Stale, double Answers, double TellsWhere, double Notices,
        int Questions, int Sightings, int Polls, int Agree, double Friend, double Vouches);

    /// <param name="KillWhenAlone">Chance to strike, each quarter of a second in which he could.</param>
    /// <param name="Risks">The same although somebody else is in sight, only farther away.</param>
    /// <param name="SparesPeople">Chance to let a human go instead, as long as nobody has met at the table.</param>
    /// <param name="SparesNewcomers">In so many hunts of his a human is always let go until then.</param>
    /// <param name="Lies">Chance to put the blame on somebody.</param>
    /// <param name="Joins">Chance to vote against an innocent whom somebody else has blamed.</param>
    /// <param name="Betrays">Chance to vote with the others against his fellow.</param>
    /// <param name="Picks">Chance to vote for somebody when nobody else is blamed.</param>
    /// <param name="HitsBack">Chance to say that it was whoever says that it was him.</param>
    /// <param name="Answers">Chance to answer who blames him before he says anything else.</param>
    /// <param name="Invents">Chance to have seen beside the victim whom he blames.</param>
    /// <param name="Sabotages">Chance to break something, each ten seconds in which it could.</param>
    /// <param name="Mazes">The same for sending everybody into the maze.</param>
    public sealed record DevilRules(double KillWhenAlone, double Risks, double SparesPeople, int SparesNewcomers, double Vents, double ReportsOwn,
        double Lies, double Joins, double Betrays, double Picks, double HitsBack, double Answers, double Invents, double Sabotages, double Mazes);

    /// <param name="After">Seconds until bots set out for a repair.</param>
    /// <param name="LeavesToPeople">Share of the time in which one place is left to a human.</param>
    /// <param name="LeavesInHand">And in which nobody mends what a human is mending.</param>
    public sealed record MendRules(double[] After, double[] Seconds, double LeavesToPeople, double LeavesInHand);

    /// <summary>What others say at the table, weighed like evidence.</summary>
    /// <param name="Blamed">Somebody behaves oddly or was near the victim: a reason to ask him, no more.</param>
    /// <param name="Unseen">Somebody has not met him: nobody meets everybody.</param>
    /// <param name="SeenToo">More than that, where the listener has seen him there himself.</param>
    /// <param name="CaughtLying">He can't have been where he says that he was.</param>
    /// <param name="MissedThere">Somebody who was there for sure has not seen him.</param>
    /// <param name="Hesitation">What a doubt that is spoken aloud takes away.</param>
    /// <param name="Mistaken">Against a speaker of whom the listener knows better.</param>
    /// <param name="Distrust">How much of a speaker's word is lost by the suspicion against himself.</param>
    /// <param name="VotedRight">For somebody whose vote helped to throw out a devil.</param>
    /// <param name="VotedAmiss">Against somebody whose vote helped to throw out an innocent, or to spare the devil.</param>
    public sealed record HearsayRules(double Blamed, double Unseen, double SeenToo, double CaughtLying, double MissedThere, double Hesitation, double Mistaken,
        double Distrust, double VotedRight, double VotedAmiss);
}

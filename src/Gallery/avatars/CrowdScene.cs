/*
 * Lays out sixty avatars in a grid to show many kinds of avatar data side by side. Crowd supplies
 * notes and models lazily, Build opens a cell for each and keeps the views in one list, and the
 * steps pick their actors from that list by position or nickname. Two seconds after the start a
 * timer begins to give one random bot new clothes every half second. Crowd, NewBot and the timer
 * draw from the same host random source, so an extra draw anywhere shifts the later ones.
 */
using cardGames;
using cardGames.views;
using common.models;
using Engine;
using LocalServer;
using static cardGames.views.MAvatarView;
using static common.models.MAvatarModel;

namespace Gallery.avatars;

/// <summary>Sixty people: random players, bots, costumes, social pictures, and old and damaged data. They change clothes one after another.</summary>
public sealed class CrowdScene : WardrobeScene
{
    private const int People = 60;
    private const int Columns = 10;
    private const double ChangeInterval = .5;

    private static readonly AvatarAnimationStateTrigger[] moods =
    [
        AvatarAnimationStateTrigger.Crying, AvatarAnimationStateTrigger.Angry, AvatarAnimationStateTrigger.Love_1,
        AvatarAnimationStateTrigger.Love_2, AvatarAnimationStateTrigger.Sleepy, AvatarAnimationStateTrigger.Curses,
    ];

    public override void Build(Stage stage)
    {
        var grid = stage.Open("CrowdList").Find("People")!;
        var views = new List<MAvatarView>();
        // Crowd has no end of its own; Take is what stops the loop.
        foreach (var (note, model) in Crowd(stage.Host.Random).Take(People))
        {
            var cell = stage.Host.Templates.Open("CrowdCell", grid);
            cell.Find("Note")!.Get<Text>()!.Content = note;
            // Views.Count is read before the view is added, so it is this cell's index. The extra
            // one per row moves the colours by 11 mod 4 = 3 from row to row; a plain index would
            // move them by 2 and repeat a column's colour every second row.
            views.Add(Show(cell, model, ground: views.Count + views.Count / Columns));
        }
        stage.IsComplete = () => !views.Exists(view => view.IsLoading);
        // Only NewBot hands out the nickname "Bot"; the generated people labelled "Picture" carry
        // a friend's first name and stay out. With sixty people that makes 29 bots.
        var bots = views.FindAll(view => view.MAvatarModel is { NickName: "Bot" });
        void ChangeOne() => ChangeClothes(bots[stage.Host.Random.Next(bots.Count)]);
        views[0].Repeat(first: 2, ChangeInterval, ChangeOne);
        stage.Step("All bots change", () => bots.ForEach(ChangeClothes));
        // The first two views are Anouk and Tobias, since Crowd yields them first.
        foreach (var mood in moods)
            stage.Step(Words(mood.ToString()), () => views.Take(2).ToList().ForEach(view => view.PlayAnimation(mood)));
        // The positions are fixed: after the ten hand-written people, view 12 is number 2 of the
        // endless part, a bot, and view 13 is number 3, a random avatar. A person added in front
        // shifts them all.
        stage.Step("Talk", () =>
        {
            Say(views[12], MessageDirection.North, "Good luck!");
            Say(views[13], MessageDirection.East, "I was waiting for that card all evening.");
            Say(views[18], MessageDirection.South, "Nice draw!");
            Say(views[33], MessageDirection.West, "One more round?");
        });
    }

    private static IEnumerable<(string Note, MAvatarModel Model)> Crowd(Random random)
    {
        var avatars = MAvatarController.Instance;
        yield return ("Anouk", SampleAvatars.Anouk);
        yield return ("Tobias", SampleAvatars.Tobias);
        yield return ("Costume", SampleAvatars.Fox);
        yield return ("Prizes", SampleAvatars.Read("Deniz", "0|2|2||1_hm44|1_fm02|2_om14|4_au11|4_bu11|"));
        // WithPicture writes into the model it gets. The sample properties read their data again
        // at each access, instead of handing out one stored model.
        yield return ("Picture", WithPicture(SampleAvatars.Anouk, MAvatarMode.Facebook, SampleAccounts.Social[0]));
        yield return ("Both", WithPicture(SampleAvatars.Tobias, MAvatarMode.FacebookAndAvatar, SampleAccounts.Social[1]));
        yield return ("No picture", WithPicture(SampleAvatars.Mirela, MAvatarMode.Facebook, SampleAccounts.Social[2]));
        yield return ("Old data", SampleAvatars.Read("""{"me":1,"g":1,"sC":2,"hS":0,"h":{"ID":4},"f":{"ID":3},"o":{"ID":2},"a":{"ID":1}}"""));
        yield return ("Flat", SampleAvatars.Read("""{"me":4,"fAi":"flat-3"}"""));
        yield return ("Damaged", SampleAvatars.Read("", "1|x|9||1_gone"));
        // Each run of twelve numbers gives one picture, one picture with avatar, three random
        // avatars and seven bots. Number 17, for example, leaves 5 and becomes a "Picture".
        for (var number = 0; ; number++)
        {
            var gender = (GenderType)random.Next(2);
            // The remainder starts the friends over when the numbers pass the end of their list,
            // which must not be empty.
            var friend = SampleAccounts.Friends[number % SampleAccounts.Friends.Count];
            yield return (number % 12) switch
            {
                5 => ("Picture", avatars.GenerateMavatarForBot(friend.FirstName, gender, friend.Id, botLevel: 30)),
                10 => ("Both", WithPicture(avatars.CreateRandomAvatarModel(gender, ""), MAvatarMode.FacebookAndAvatar, friend)),
                0 or 3 or 7 => ("Random", avatars.CreateRandomAvatarModel(gender, "")),
                _ => ("Bot", NewBot(gender, random)),
            };
        }
    }

    /// <summary>Many are beginners, who have no costume yet.</summary>
    private static MAvatarModel NewBot(GenderType gender, Random random) =>
        MAvatarController.Instance.GenerateMavatarForBot("Bot", gender, "", botLevel: random.Next(2) == 0 ? random.Next(1, 5) : random.Next(5, 40));

    private static MAvatarModel WithPicture(MAvatarModel model, MAvatarMode mode, SampleAccount account)
    {
        model.Mode = mode;
        model.FB_ID = account.Id;
        return model;
    }

    /// <summary>
    /// Takes four kinds of item from a fresh bot of the same gender and leaves the rest, such as
    /// hair and face, so the person stays recognisable. The view must already have a model.
    /// </summary>
    private static void ChangeClothes(MAvatarView view)
    {
        var model = view.MAvatarModel!;
        var other = NewBot(model.Gender, view.Host.Random);
        foreach (var type in new[] { ItemType.Outfit, ItemType.Accessory, ItemType.Trophy, ItemType.Costume })
            model[type] = other[type];
        // Fired after the last assignment, so that listeners find the whole new set.
        model.FireOnModelChangedEvent(false);
        view.PlayAnimation(AvatarAnimationStateTrigger.ItemChange);
    }

    private static void Say(MAvatarView view, MessageDirection direction, string message)
    {
        // ShowChat isn't told the direction, so it has to be set on the view first.
        view.m_messageDirection = direction;
        view.ShowChat(message, overrideOrder: 1);
    }
}

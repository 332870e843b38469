/*
 * Lists a faulty template with numbered lines, then tries to open it and shows the message of the
 * ContentException that this raises.
 */
using Engine;

namespace Gallery.engine;

/// <summary>What the author of a template is told who has made five mistakes.</summary>
public sealed class MistakesScene : GalleryScene
{
    private const string Faulty = """
        <Popup title="Sit down for Gin?" size="wide">
          <Picture art="icon-con"/>
          <Txet>First to 100 points.</Txet>
          <Text fontSise="36">You have 12,480 coins.</Text>
          <Button text="Play" click="OnPlay"/>
        </Popup>
        """;

    public override void Build(Stage stage)
    {
        var page = stage.Open("Mistakes");
        // Lines are numbered from 1 (index 0 becomes 1), so that a reader can find a line by its
        // number.
        page.Find("Source")!.Get<Text>()!.Content = string.Join('\n', Faulty.Split('\n').Select((line, index) => $"{index + 1}    {line}"));
        try
        {
            stage.OpenText("SitDown", Faulty);
        }
        catch (ContentException e)
        {
            page.Find("Told")!.Get<Text>()!.Content = e.Message;
        }
    }
}

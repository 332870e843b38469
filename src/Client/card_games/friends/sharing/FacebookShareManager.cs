using System.Text.Json.Nodes;
using common.facebook;
using common.models;
using common.utils;
using Engine;

namespace common.models
{
    /// <summary>A story for the social network. Title and description are formats for the tokens of whoever shares it.</summary>
    public sealed record FBShare(string Id, string Title, string Description, string Og_action, IReadOnlyList<string> Images);
}

namespace common.controllers
{
    /// <summary>Posts the stories of the table that comes with the program.</summary>
    public sealed class FacebookShareManager : Component
    {
        private const string StoriesFile = "fb_share_stories.json";

        private readonly Dictionary<string, FBShare> m_fb_share_items = [];

        public static FacebookShareManager Instance => Singles.Get<FacebookShareManager>();

        /// <param name="ShareDone">Doesn't run for a story that isn't in the table.</param>
        public void Share(string share_key, Action<bool>? ShareDone, object[]? title_tokens = null, object[]? desc_tokens = null)
        {
            if (!m_fb_share_items.TryGetValue(share_key, out var story))
            {
                LoggerController.Error("Share key doesnt exist");
                return;
            }
            var picture = story.Images.Count == 0 ? "" : story.Images[Host.Random.Next(story.Images.Count)];
            FacebookController.Instance.Share(story.Og_action, Fill(story.Title, title_tokens), Fill(story.Description, desc_tokens), picture, ShareDone);
        }

        protected override void OnCreated()
        {
            if (!Singles.First(this))
                return;
            // Of a repeated id the first story counts.
            foreach (var story in (EmbeddedFiles.ReadJson(StoriesFile) as JsonArray ?? []).Select(Read))
                m_fb_share_items.TryAdd(story.Id, story);
        }

        private static string Fill(string format, object[]? tokens) => tokens == null ? format : string.Format(format, tokens);

        private static FBShare Read(JsonNode? json)
        {
            var story = new FBShare(json.Text("id"), json.Text("title"), json.Text("description"), json.Text("og_action"),
                [.. json.Array("images").Select(image => image.AsText() ?? "")]);
            if (story is { Id: "" } or { Title: "" } or { Description: "" } or { Og_action: "" })
                LoggerController.Warning("one of the keys has no value. the key is wrong or the data is incomplete");
            return story;
        }
    }
}

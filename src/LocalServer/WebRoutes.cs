using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.AspNetCore.Routing.Patterns;

namespace LocalServer;

/// <summary>
/// The features' addresses that are no commands. All handlers run under the server's lock. The framework compiles code for
/// each handler, which would take most of the server's start: here it waits for the first request to that address.
/// </summary>
public sealed class WebRoutes
{
    private readonly WebApplication web;
    private readonly Backend backend;

    internal WebRoutes(WebApplication web, Backend backend) => (this.web, this.backend) = (web, backend);

    /// <param name="handler">Its parameters are read from the path, the query, or the request itself.</param>
    public void Get(string path, Delegate handler) => Add(HttpMethods.Get, path, handler);

    /// <param name="handler">As in <see cref="Get"/>; a parameter of another type is read from the JSON body.</param>
    public void Post(string path, Delegate handler) => Add(HttpMethods.Post, path, handler);

    private void Add(string method, string path, Delegate handler)
    {
        var pattern = RoutePatternFactory.Parse(path);
        var compiled = new Lazy<RequestDelegate>(() => Compile(method, pattern, handler));
        web.MapMethods(path, [method], context => compiled.Value(context));
    }

    private RequestDelegate Compile(string method, RoutePattern pattern, Delegate handler)
    {
        var endpoint = new RouteEndpointBuilder(requestDelegate: null, pattern, order: 0) { ApplicationServices = web.Services };
        endpoint.FilterFactories.Add((_, next) => call => backend.Run(() => next(call)));
        return RequestDelegateFactory.Create(handler, new()
        {
            ServiceProvider = web.Services,
            RouteParameterNames = pattern.Parameters.Select(parameter => parameter.Name),
            EndpointBuilder = endpoint,
            DisableInferBodyFromParameters = method == HttpMethods.Get,
            ThrowOnBadRequest = true,
        }).RequestDelegate;
    }
}
